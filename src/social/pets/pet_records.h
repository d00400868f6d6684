#pragma once
#include "social/pet_types.h"

// A show that waits for its turn on a pet's name tag.
struct PetTagData {
    PetTag type;
    std::string param1, param2;
};

// A line that waits for its turn in a pet's balloon.
struct PetMessageData {
    uint32_t MasterUID;
    float delay;
    std::string message;
    float life;   // seconds shown
    bool isSend;  // to the room
};

// What a client tells the others in the room about its pet, or what the server says that a pet wishes.
struct Pet_AlramData {
    ePet_ALRAM_PLUG plug;
    uint32_t sendUID;
    uint64_t data, data2;
    std::string param;
};
