// Everybody dances for themselves: in a room of their own, in a rotation room or in a ranking room.
#include "core/rules/game_mode.h"
#include "core/texts/text_enum.h"
#include "play/net/mode_channel.h"
#include "play/row/mode_row.h"

namespace {

// A ranking room's result also tells the ladder.
template <class Plain>
class LadderChannel : public Plain {
protected:
    // The 8 bytes are the two 32-bit numbers that ReadResultRow takes, so both methods must change
    // together.
    int ResultRowBytes() const override { return Plain::ResultRowBytes() + 8; }
    void ReadResultRow(Packet& packet, ResultSlot& row) override {
        // The plain part comes first in the packet; reading in another order would shift every
        // field.
        Plain::ReadResultRow(packet, row);
        row.LadderScore = packet.ReadAsUInt32();
        row.AddLadderScore = packet.ReadAsUInt32();
    }
};

ModeRow WithRecordedOpponent(ModeRow row) {
    row.launch.records = ModeLaunch::Records::OrRecordedOpponent;
    row.buildUp.showsRecordedOpponent = true;
    return row;
}

ModeRow IndividualClassic() {
    ModeRow row = WithRecordedOpponent(ModeRow::PlainClassic());
    row.room.title = "wait_week_board_mode_solo_classic";
    row.launch.storesRoomSong = true;
    return row;
}

ModeRow IndividualBubble() {
    ModeRow row = WithRecordedOpponent(ModeRow::PlainBubble());
    row.room.title = "wait_week_board_mode_solo_bubble";
    row.buildUp.canHideOthers = true;
    return row;
}

// Builder and channel are template arguments, so each instance is a function without parameters,
// like the plain builders in the table below. It starts from the individual row: whatever changes
// there also reaches the ranking rooms, unless it is overwritten here.
template <ModeRow (*plainRow)(), class Channel>
ModeRow InRankingRoom() {
    ModeRow row = plainRow();
    row.room.whyClosed = TextEnum::TheUserIsPlayingRankingMode;
    row.rules.resultMode.reset();
    row.dancers.canBeSlimes = true;
    row.result.scoreGround = 14;
    // Wraps the mode's own channel, so the ladder numbers are added to whatever that one reads.
    row.channel = MakeChannel<LadderChannel<Channel>>;
    return row;
}

// Own rooms and rotation rooms share a builder, while ranking rooms have separate entries because
// their rows differ.
const ModeRow::Registration INDIVIDUAL_ROWS[] = {
    {{GAMEMODE::INDIVIDUAL_CLASSIC, GAMEMODE::ROTATION_INDIVIDUAL_CLASSIC}, IndividualClassic},
    {{GAMEMODE::INDIVIDUAL_BUBBLE, GAMEMODE::ROTATION_INDIVIDUAL_BUBBLE}, IndividualBubble},
    {{GAMEMODE::RANK_INDIVIDUAL_CLASSIC}, InRankingRoom<IndividualClassic, FeverChannel>},
    {{GAMEMODE::RANK_INDIVIDUAL_BUBBLE}, InRankingRoom<IndividualBubble, ModeChannel>},
};

}  // namespace
