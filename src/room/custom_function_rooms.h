#pragma once

enum class GAMEMODE : int;

// Who may open a room for a mode, and what its master may choose there. The modes' rows say so (play/row/mode_room.h).
namespace CustomFunction {

bool CheckFamMode(GAMEMODE mode);
bool PlayableThisMode(GAMEMODE mode);  // some modes are for those who own their ticket
bool IsNotSelectMusicAndStageMode(GAMEMODE mode);
bool IsNotUseFiltering(GAMEMODE mode);
bool IsNotContainRandomMusic(GAMEMODE mode);

bool CheckTalkRoom();  // the room may be turned into a talk room, and nothing does so yet

// The slots that are taken, or those that are free, the last one first: there the computer's players sit down.
template <class Slot>
std::vector<Slot*> GetNPCSlotState(std::span<Slot* const> slots, bool isUsed) {
    std::vector<Slot*> found;
    for (Slot* slot : slots)
        if (slot->m_Empty != isUsed) found.push_back(slot);
    if (!isUsed) std::ranges::reverse(found);
    return found;
}

}  // namespace CustomFunction
