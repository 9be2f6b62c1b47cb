/** The professions and trades of the sample town. */

/** By profession id. */
export const PROFESSIONS: Record<number, string> = {
  1: 'Accountant',
  2: 'Advocate',
  3: 'Architect',
  4: 'Artist',
  5: 'Beautician',
  6: 'Boutique & Tailor',
  7: 'Doctor',
  8: 'Tutor & Trainer',
  9: 'Other',
  10: 'Home Service Provider',
  11: 'Fitness Trainer',
  12: 'Vehicle Service Provider',
  13: 'Sports Coach',
  14: 'IT Professional',
};

/**
 * One line of work within a category. Seeding turns it into a sub-category with its keywords,
 * while the names of sample businesses are made from its endings. The two lists must fit each
 * other, since a professional with any of the keywords may get any of the endings.
 */
export interface Trade {
  subCategory: string;
  /**
   * `tradeOf` compares these letter for letter, so 'dentist' wouldn't find 'Dentist', although the
   * database column ignores case.
   */
  keywords: string[];
  /** How a business of this kind ends its name. */
  businesses: string[];
}

/**
 * A group of trades that belong to one profession. The category's row stores only the name, so the
 * profession reaches the database through the keywords alone.
 */
export interface Category {
  /**
   * Must differ from the names of the other categories, as the column is unique.
   */
  name: string;
  /**
   * A key of `PROFESSIONS`, because each keyword's row refers to the profession by this id.
   */
  profession: number;
  /** What its professionals say about themselves. */
  about: string[];
  /**
   * No keyword may occur twice in the whole category, not just within a trade: the table takes a
   * name once per profession, whatever its case.
   */
  trades: Trade[];
}

/**
 * The order counts twice: rows are inserted from top to bottom, and `tradeOf` takes the first
 * trade that has a keyword. The table would accept the same keyword under two professions, but
 * `tradeOf` would never reach the later one. Each profession has exactly one category here, so a
 * new profession needs its own entry to get any keywords. Endings such as '& Associates' are meant
 * to follow a name and a space, as in 'Rao & Associates'.
 */
export const CATEGORIES: Category[] = [
  category(
    'Doctors & Health Services',
    7,
    ['Evening appointments available', 'Home visits for senior patients', 'Online consultations on weekdays'],
    {
      'General & Family Care': [
        'Physician, General Practitioner, Diabetologist, Geriatrician',
        'Clinic, Family Clinic',
      ],
      Specialists: [
        'Cardiologist, Dermatologist, Neurologist, ENT Specialist, Orthopaedic Surgeon, Gynaecologist, Ophthalmologist',
        'Speciality Clinic, Hospital',
      ],
      'Dental Care': ['Dentist, Orthodontist, Dental Surgeon', 'Dental Care, Smile Studio'],
      'Children & Mothers': ['Paediatrician, Lactation Consultant', 'Children’s Clinic, Mother & Child Care'],
      'Therapy & Wellness': [
        'Physiotherapist, Psychologist, Dietician, Homeopath, Ayurveda Doctor',
        'Wellness Centre, Therapy Centre',
      ],
    },
  ),
  category(
    'Legal Services',
    2,
    [
      'First consultation free of charge',
      'Documents explained in Telugu, Hindi and English',
      'Practises at the City Civil Court',
    ],
    {
      'Courts & Disputes': [
        'Advocate, Criminal Lawyer, Civil Lawyer, Divorce Lawyer',
        'Law Chambers, & Associates',
      ],
      'Property & Documents': ['Property Lawyer, Notary, Document Writer', 'Legal Services, Document Centre'],
      'Business Law': ['Corporate Lawyer, Trademark Agent', 'Legal Consultants, & Partners'],
    },
  ),
  category(
    'Arts & Entertainment',
    4,
    [
      'Weekend batches for beginners',
      'Available for weddings and functions',
      'Has performed at Ravindra Bharathi',
    ],
    {
      'Music & Dance': [
        'Violin Classes, Carnatic Vocalist, Keyboard Teacher, Bharatanatyam Dancer, Kuchipudi Dancer',
        'Academy of Arts, Music School',
      ],
      'Photo & Video': ['Wedding Photographer, Portrait Photographer, Videographer', 'Studio, Photography'],
      'Stage & Events': ['Magician, Anchor, DJ, Caricature Artist', 'Entertainments, Events'],
    },
  ),
  category(
    'Boutiques & Tailors',
    6,
    ['Alterations within two days', 'Measurements taken at your home', 'Bridal orders taken a month ahead'],
    {
      'Women’s Wear': [
        'Boutique, Blouse Tailor, Saree Designer, Bridal Wear Designer',
        'Boutique, Designer Studio',
      ],
      'Men’s Wear': ['Tailor, Suit Tailor, Sherwani Designer', 'Tailors, Menswear'],
      'Embroidery & Care': ['Maggam Work, Embroidery, Saree Rolling', 'Embroidery Works, Maggam Works'],
    },
  ),
  category(
    'Salons, Spas & Beauty',
    5,
    ['Natural products on request', 'Bridal packages for the whole family', 'Open on Sundays'],
    {
      Salons: ['Hair Stylist, Barber, Hair Colourist', 'Salon, Hair Studio'],
      Beauty: ['Beautician, Make-up Artist, Mehndi Artist, Nail Artist', 'Beauty Parlour, Bridal Studio'],
      Spas: ['Spa, Massage Therapist', 'Spa, Ayurvedic Spa'],
    },
  ),
  category(
    'Home Services',
    10,
    [
      'Same-day visits in the neighbourhood',
      'Written estimate before any work',
      'Three months’ guarantee on repairs',
    ],
    {
      Repairs: [
        'Electrician, Plumber, Carpenter, AC Technician, Refrigerator Repair, RO Water Purifier Service',
        'Home Repairs, Electricals, Services',
      ],
      'Cleaning & Care': [
        'House Cleaning, Pest Control, Cook, Gardener, Laundry',
        'Home Care, Cleaning Services',
      ],
      'Building Work': [
        'Painter, Mason, Tile Worker, Interior Decorator, Packers & Movers',
        'Constructions, Interiors',
      ],
    },
  ),
  category(
    'Tuitions & Training',
    8,
    ['Small groups of six', 'Past papers and weekly tests', 'First class free'],
    {
      'School Subjects': [
        'Home Tuition, Maths Tutor, Science Tutor, English Tutor, Telugu Tutor',
        'Tutorials, Study Circle',
      ],
      'Exams & Languages': [
        'IIT-JEE Coach, NEET Coach, Spoken English, French Classes',
        'Academy, Coaching Centre',
      ],
      'Hobby Classes': ['Abacus Classes, Chess Coach, Cooking Classes', 'Learning Centre, Classes'],
    },
  ),
  category(
    'Accounts & Finance',
    1,
    ['Returns filed online', 'Fixed monthly fees for shops', 'Reminders before every due date'],
    {
      Accounts: [
        'Chartered Accountant, Bookkeeper, GST Consultant, Tax Consultant',
        '& Co, Accounting Services',
      ],
      'Money & Insurance': [
        'Financial Planner, Insurance Agent, Home Loan Agent',
        'Financial Services, Investments',
      ],
    },
  ),
  category(
    'Architects & Interiors',
    3,
    ['Plans approved by the municipality', '3D views before the work begins', 'Vaastu followed on request'],
    {
      Planning: ['Architect, Structural Engineer, Vaastu Consultant', 'Architects, Design Associates'],
      Interiors: ['Interior Designer, Modular Kitchens, Landscape Designer', 'Interiors, Design Studio'],
    },
  ),
  category(
    'Fitness & Yoga',
    11,
    ['Morning batches from 5:30', 'Separate batches for women', 'Diet plan included'],
    {
      'Yoga & Movement': ['Yoga Instructor, Zumba Instructor, Pilates Trainer', 'Yoga Centre, Studio'],
      Training: ['Personal Trainer, Gym, Weight Loss Coach', 'Fitness, Gym'],
    },
  ),
  category(
    'Sports Coaching',
    13,
    ['Summer camps for children', 'Indoor courts', 'Former state-level player'],
    {
      Courts: ['Badminton Coach, Tennis Coach, Table Tennis Coach', 'Sports Academy, Club'],
      Outdoors: [
        'Cricket Coach, Football Coach, Swimming Coach, Karate Master',
        'Sports Academy, Cricket Academy',
      ],
    },
  ),
  category(
    'Vehicle Services',
    12,
    ['Pick-up and drop within 5 km', 'Genuine spare parts', 'Breakdown help at any hour'],
    {
      'Repairs & Care': ['Car Mechanic, Two-Wheeler Mechanic, Car Wash, Tyre Shop', 'Motors, Auto Works'],
      'Driving & Travel': ['Driving School, Car Driver, Taxi Service', 'Travels, Driving School'],
    },
  ),
  category(
    'Computers & IT',
    14,
    ['Remote help on the same day', 'Works with shops and small offices', 'Live projects for students'],
    {
      Software: [
        'Java Professional, Web Designer, Mobile App Developer, Data Analyst',
        'Technologies, Softwares',
      ],
      'Devices & Networks': [
        'Laptop Repair, Mobile Repair, CCTV Installation, Wi-Fi Installation',
        'Computers, Systems',
      ],
    },
  ),
  category(
    'Other Services',
    9,
    ['Orders by phone or in person', 'Serving the neighbourhood for years', 'Free delivery nearby'],
    {
      'Food & Functions': ['Caterer, Baker, Event Planner, Flower Decorator, Tent House', 'Caterers, Events'],
      Neighbourhood: [
        'Pet Groomer, Veterinarian, Astrologer, Printer, Travel Agent, Priest',
        'Services, Enterprises',
      ],
    },
  ),
];

/**
 * Finds the trade of a sample keyword by searching the categories in order. For 'Dentist', the
 * first two trades of 'Doctors & Health Services' don't have it and the third, 'Dental Care',
 * does, so a business is then called 'Dental Care' or 'Smile Studio' after its first word.
 */
export function tradeOf(keyword: string): { category: Category; trade: Trade } {
  for (const category of CATEGORIES) {
    // Compares whole keywords, not parts of them: 'Tailor' passes over 'Blouse Tailor' in 'Women’s
    // Wear' and is found in 'Men’s Wear'.
    const trade = category.trades.find(({ keywords }) => keywords.includes(keyword));
    if (trade) return { category, trade };
  }
  // Reached by a keyword that is in no list above, such as one a professional typed. Throwing
  // shows a misspelt sample at once, where a missing trade would only fail later in the caller.
  throw new Error(`No trade has the keyword ${keyword}`);
}

/**
 * Builds a category from a shorter notation, where each sub-category's name leads to two strings,
 * the keywords and the endings. As keys of an object, the names can't repeat within a category,
 * which the table forbids too. This must stay a function declaration: `CATEGORIES` calls it while
 * the module loads, before a `const` down here would have its value.
 */
function category(
  name: string,
  profession: number,
  about: string[],
  trades: Record<string, [keywords: string, businesses: string]>,
): Category {
  // The strings are split at a comma with a space, so 'Dentist, Orthodontist, Dental Surgeon'
  // gives three keywords, while 'Dentist,Orthodontist' would stay a single one. No name may
  // contain that separator itself. The entries keep the order in which they are written, as long
  // as no name is a plain whole number.
  return {
    name,
    profession,
    about,
    trades: Object.entries(trades).map(([subCategory, [keywords, businesses]]) => ({
      subCategory,
      keywords: keywords.split(', '),
      businesses: businesses.split(', '),
    })),
  };
}
