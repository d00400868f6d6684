#pragma once
#include <array>

class Packet;
enum class TextEnum : int;

// One pet, as the server describes it.
struct PetData {
    uint64_t UID = 0;   // also that of its accessory in the inventory
    int AccItemID = 0;  // of its present form
    std::string PetName;
    int Level = 0;
    int Love = 0;    // its experience
    int Hunger = 0;  // 100: full
    int Clean = 0;
    int BonusExp = 0;
    int BonusBeat = 0;
    int BonusLove = 0;
    int BonusFan = 0;
    uint32_t PrograssStemp = 0;  // a bit for each reward, evolution and boost that was taken
    std::string CreateDate;

    // What it says: see PetLine.
    std::string Massege_Feed;
    std::string Massege_Bathe;
    std::string Massege_Victory;
    std::string Massege_Play;
    std::string Massege_WaitingRoomEntry;
    std::string Massege_Praise;
    std::string Massege_Petster_Feeding;
    std::string Massege_Petster_Patting;
    std::string Massege_Petster_Playing;
    std::string Massege_Petster_Praise;
    std::string Massege_Petster_Fail;

    static constexpr int WIRE_SIZE = 2368;
    static PetData Read(Packet& packet);
};

// One of the lines that an owner writes for a pet. Requests number them from 1, in the order of the list.
struct PetLine {
    std::string PetData::*text;
    TextEnum title;
    int level;           // of the pet, at which it may be written
    const char* widget;  // its row in the message panel

    static constexpr int COUNT = 11, LONGEST = 40;  // letters, without blanks
    static const std::array<PetLine, COUNT>& All();
    static const PetLine& Of(int step) { return All().at(size_t(step - 1)); }
};
