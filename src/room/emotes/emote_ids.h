#pragma once

// The emotes that the program knows by their numbers.
namespace EmoteIds {

constexpr int PROPOSE = 10, REFUSE = 11, PLAIN_FUNCTION = 14, COUPLE_DOGGEBI = 15, STRANGER_DOGGEBI = 16,
              BOAST_BROOCH = 50, BOAST_COLLECTION = 51;

constexpr bool IsDoggebi(int id) {
    return id == COUPLE_DOGGEBI || id == STRANGER_DOGGEBI;
}

constexpr bool IsBoast(int id) {
    return id == BOAST_BROOCH || id == BOAST_COLLECTION;
}

}  // namespace EmoteIds
