import type { HomeAddressRequest } from '../../api/places.ts';
import type { Place } from '../geocoding/geocoder.ts';

/** The request fields of every save of a home address. */
export function homeAddressOf(place: Place): HomeAddressRequest {
  return {
    Area: place.area,
    City: place.city,
    State: place.state,
    Pincode: place.pincode,
    Address: place.street,
    Latitude: place.latitude,
    Longitude: place.longitude,
  };
}
