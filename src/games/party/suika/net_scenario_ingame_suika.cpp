/*
 * Translates between the server's packets and the texts of the game's event channel. What arrives
 * about progress and sinking is stored by slot as well as told, so that RepeatNews can tell it
 * again to a slot that is bound later. The result rows supply the gold for the result screen and
 * the coins, which are handed out only if the board was cleared.
 */
#include "games/party/suika/net_scenario_ingame_suika.h"

#include "core/rules/game_mode.h"
#include "games/party/suika/ingame_manager_suika.h"
#include "play/cast/game_cast.h"

using Type = eRecvPacketType_Suika;

NetScenario_IngameSuika::NetScenario_IngameSuika()
    : quizResultData{.nowGameMode = GAMEMODE::QUIZ_SUIKA_GOLD, .goodsType = DiceGoodsType::Gold} {}

// The step travels as one byte, so it has to stay within 0 to 255. Other types send nothing.
void NetScenario_IngameSuika::Request(Type type, int step) const {
    if (type == Type::UPDATE) Send(uint8_t(type), uint8_t(step));
    if (type == Type::SINK) Send(uint8_t(type));
}

// Joins the name and the numbers with underscores, such as UPDATE_2_5 for slot 2 at step 5.
// Suika_Slot::OnEvent splits the text at the same sign.
static void Tell(Type type, std::initializer_list<int> numbers) {
    std::string text = EnumName(type);
    for (int number : numbers) text += fmt::format("_{}", number);
    InGameManager_Suika::EventDelegate(eSuika_Param::NETWORK, text);
}

void NetScenario_IngameSuika::RecvScore(uint8_t subType, Packet& packet) {
    auto type = Type(subType);
    int numbers = type == Type::UPDATE ? 2 : type == Type::ENDGAME || type == Type::SINK ? 1 : 0;
    // A packet too short for its type is dropped whole, before anything is stored or told.
    if (packet.Left() < numbers) return;
    if (type == Type::UPDATE) {
        int slot = packet.ReadAsByte(), step = packet.ReadAsByte();
        // Stores the step while building the list, so it is already kept when the listeners hear
        // of it.
        Tell(type, {slot, m_progress[slot] = step});
    } else if (type == Type::SINK) {
        int slot = packet.ReadAsByte();
        m_sunk.insert(slot);
        Tell(type, {slot});
    } else if (type == Type::ENDGAME) {
        Tell(type, {packet.ReadAsByte()});
    } else if (type == Type::SINKALL) {
        Tell(type, {});
    }
}

void NetScenario_IngameSuika::RepeatNews(int slot) const {
    if (auto progress = m_progress.find(slot); progress != m_progress.end())
        Tell(Type::UPDATE, {slot, progress->second});
    if (m_sunk.contains(slot)) Tell(Type::SINK, {slot});
}

// ---- The result

void NetScenario_IngameSuika::ReadResultRow(Packet& packet, ResultSlot& row) {
    StakeChannel::ReadResultRow(packet, row);
    // Read for every row, also those of other players: the byte belongs to the row's length, and
    // the next row starts behind it.
    int coins = packet.ReadAsByte();
    if (!IsOwnSlot(row.Slot)) return;
    // The score comes as an amount and a separate sign: 300 marked negative becomes -300.
    int gold = row.isScoreNegative ? -int(row.Score) : int(row.Score);
    m_coins = coins;
    quizResultData.diceTotal = gold;
    quizResultData.dicePrize = gold + SuikaINI::TEX_GOLD;
}

std::optional<int> NetScenario_IngameSuika::gainWhaleCoin() const {
    return clearGame ? m_coins : std::nullopt;
}
