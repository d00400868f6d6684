#pragma once
#include "server/rooms/rooms.h"

namespace Local {

struct OwnedThing;

// A pet that has a name. Its accessory among the owner's things tells which form it has.
struct Pet {
    static constexpr int32_t FULL = 100;

    uint64_t uid = 0;  // its accessory's
    std::string name;
    uint32_t level = 1, love = 0;
    int32_t hunger = 60, clean = 60;  // of FULL, at that time
    int64_t seen = 0;                 // ticks
    uint32_t bonusExp = 0, bonusBeat = 0, bonusLove = 0, bonusFan = 0;
    uint32_t progress = 0;  // a bit for each reward, evolution and boost
    std::string created;
    std::vector<std::string> lines = std::vector<std::string>(11);
    uint8_t wish = 0;  // of PetWish
    int64_t wishEnds = 0, wishedLast = 0;
    KEPT(uid, name, level, love, hunger, clean, seen, bonusExp, bonusBeat, bonusLove, bonusFan, progress, created,
         lines, wish, wishEnds, wishedLast)

    bool Has(int bit) const { return progress >> bit & 1; }
    void GetHungry(int64_t now);  // and dirty, as time passes
};

namespace PetWish {
constexpr uint8_t FEEDING = 1, PATTING = 2, PRAISE = 3, PLAYING = 4;
}

struct Pets {
    static constexpr const char* NAME = "pets";
    std::vector<Pet> all;
    KEPT(all)
    void Begin(GameWorld& world, GameAccount& owner);  // who has been given pets at the start has named most of them

    Pet* Find(uint64_t uid);
    void Forget(uint64_t uid);  // its name is free again
};

// Everything that is asked about pets. It judges by itself: owner, level, needs, items and chance.
class Kennel : public Family {
public:
    static constexpr uint16_t ASKED = 462, TOLD = 463;

    explicit Kennel(GameWorld& world);
    void OnStart() override;

    // Gives an accessory its name, and with it a life.
    static Pet& Adopt(GameWorld& world, GameAccount& owner, const OwnedThing& thing, const std::string& name);
    Pet* Worn(GameAccount& owner);                                            // none without a name
    Pet& GiveTo(GameAccount& owner, uint32_t item, const std::string& name);  // who wears it from now on
    void KeepCompany(GameAccount& computer);  // some of them have a pet, and it is hungry
    // What the worn pet adds to its owner's pay: exp and beats in percent, and points for couple and fam.
    struct Gains {
        uint32_t exp = 0, beat = 0, couple = 0, fam = 0;
    };
    Gains GainsOf(GameAccount& owner);
    void ShareVictory(GameAccount& owner);  // it loves winners a little more
    void GrowLove(GameAccount& owner, Pet& pet, uint32_t love);
    void ShowBadge(GameAccount& owner);  // after a change of the worn pet
    void Wish(GameAccount& owner, Pet& pet, uint8_t wish, double seconds = 60);

private:
    struct Care;

    void SetName(Request& request);
    void Rename(Request& request);
    void List(Request& request);
    void Play(Request& request);
    void CareFor(Request& request);
    void ClaimReward(Request& request);
    void Boost(Request& request);
    void Evolve(Request& request);
    void Style(Request& request);
    void WriteLine(Request& request);
    void PassOnAlert(Request& request);
    void GrantWish(Request& request);

    void BeforeRoom(GameAccount& account);
    bool IsInReach(GameAccount& carer, GameAccount& owner, const Pet& pet, const Care& care);
    void Hear(uint32_t uid, BodyReader alert);
    void TellNeeds(GameAccount& computer);

    // The accessory and the record that a request names; null where it has none.
    struct Named {
        OwnedThing* thing = nullptr;
        Pet* pet = nullptr;
    };
    Named Find(GameAccount& owner, uint64_t uid);
};

}  // namespace Local
