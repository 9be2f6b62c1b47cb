/** The people of the sample town. */

export interface Community {
  /**
   * First names. `randomPerson` takes one from here or from `men`, depending on the sex it has
   * picked.
   */
  women: string[];
  men: string[];
  families: string[];
  /** First words of business names. */
  businesses: string[];
}

/**
 * `randomPerson` picks a community first and then both names within it, so Ayesha can become
 * Ayesha Khan but not Ayesha Reddy.
 */
export const COMMUNITIES: Community[] = [
  {
    women: words('Lakshmi Swathi Sravani Padma Harika Anitha Sunitha Bhavani Keerthi Madhavi Jyothi Sirisha'),
    men: words(
      'Venkatesh Srinivas Ramesh Praveen Kiran Naresh Mahesh Chandra Sai Rajesh Suresh Anil Krishna',
    ),
    families: words('Reddy Rao Naidu Chowdary Goud Yadav Varma Prasad Murthy Raju Sharma Achari'),
    businesses: ['Sri Sai', 'Sri Venkateswara', 'Lakshmi', 'Balaji', 'Srinivasa', 'Annapurna'],
  },
  {
    women: words('Ayesha Fatima Sana Nazia Rubina Shabana Tabassum Yasmeen'),
    men: words('Imran Farhan Salman Abdul Irfan Sameer Javed Wasim Asif'),
    families: words('Khan Ahmed Sheikh Ali Hussain Siddiqui Quadri'),
    businesses: ['Royal', 'City', 'Al-Noor', 'Deccan', 'Star'],
  },
  {
    women: words('Pooja Neha Shweta Ritu Kavita Meenakshi Deepika Sneha Nisha'),
    men: words('Rahul Amit Vikram Sanjay Manoj Deepak Nitin Rohit Gaurav'),
    families: words('Agarwal Gupta Singh Jain Mehta Joshi Patel Kulkarni Mishra'),
    businesses: ['Shree', 'Om', 'Pooja', 'Modern', 'New India'],
  },
  {
    women: words('Anu Mary Divya Priya Revathi Sheela Grace Lekha'),
    men: words('Thomas George Joseph Arun Karthik Hari Sunil Vinod'),
    families: words('Nair Iyer Menon Mathew Pillai Krishnan Fernandes Kurian'),
    businesses: ['Grace', 'Green Leaf', 'Blossom', 'Sunrise', 'Classic'],
  },
];

/** A search for "Dentist" shows the sample user all three groups: her own, her friends' and others. */
export const DENTISTS = Array.from({ length: 12 }, (_, index) => ({
  mobile: String(9848022100 + index * 37),
  knownToUser: index === 0,
  knownToFriends: index % 4 === 1,
}));

/**
 * It has to stay a function declaration: `COMMUNITIES` calls it further up while the module loads,
 * and a `const` would not be set yet. It splits at each single space, so a doubled one would give
 * an empty name, and "Sri Sai" would become two entries. That is why the business names are
 * written as arrays.
 */
function words(text: string): string[] {
  return text.split(' ');
}
