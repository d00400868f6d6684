#pragma once
#include <span>

#include "play/bubble/chart/key_note_base_info.h"

class ChanceSequence;

// Puts a lucky coin on so many single notes, or on all of them when there are fewer.
void ChooseLuckyNotes(std::span<const KeyNoteRecord> notes, int count, ChanceSequence& chance);
