/*
 * Reads the result of a game for money and puts each present player's IQ in place of their level.
 */
#include "games/common/stake_channel.h"

#include "avatar/model/user_info.h"
#include "play/cast/game_cast.h"
#include "play/net/prize_fields.h"

void StakeChannel::ReadResultRow(Packet& packet, ResultSlot& row) {
    row.Slot = packet.ReadAsByte();
    row.Rank = packet.ReadAsByte();
    int32_t money = packet.ReadAsInt32();
    // Widened first, as the lowest int32 has no positive twin: -500 becomes 500 with
    // isScoreNegative set, and -2147483648 becomes 2147483648.
    row.Score = uint32_t(std::abs(int64_t(money)));
    row.isScoreNegative = money < 0;
    ReadPrize(packet, row);
}

void StakeChannel::DeliverResult(const ResultRows& rows) {
    ModeChannel::DeliverResult(rows);
    Ref<GameCast> cast = GameCast::Find();
    if (!cast) return;
    OrderedMap<int, GameCast::User> users = cast->GetUserInfoList();
    for (const auto& row : rows)
        if (GameCast::User user = users.get(row->Slot)) row->Level = user->IQ;
}
