#pragma once
#include "net/request/event_component.h"

struct FigureChar;
struct FigureChar_Slot;

// The looks that the player keeps on the server, each as a text in a numbered slot.
class NetComponent_Coodination : public EventComponent {
public:
    Reply Request(int slot);
    // The text of a successful answer to it, empty for an empty slot; none when it is another slot's.
    static std::optional<std::string> ReadLook(Packet& rest, int slot);

    Reply Save(const FigureChar& look, const FigureChar_Slot& slots, int slot);
    Reply Delete(int slot);
};
