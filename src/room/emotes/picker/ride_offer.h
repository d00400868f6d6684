#pragma once

// What the local player, as the owner of a ride, can do for another: take them along, or set them down.
enum class RideOffer { None, Ride, Land };
RideOffer RideOfferFor(uint32_t uid);
