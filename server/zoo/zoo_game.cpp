/*
 * Runs a game of finding pairs among face-down cards, where a pair scores and keeps the turn and a
 * miss passes it on. A turn goes from BeginTurn over two calls of PickOne to Judge, driven by the
 * client's messages or, for computers and silent clients, by PickFor. TellPair closes the turn and
 * raises m_step, so messages and timers of an earlier turn no longer fit. Cards that anybody has
 * turned up are remembered in one set, from which ChooseCard plays for everyone.
 */
#include "server/zoo/zoo_game.h"

namespace Local {

static const GameOf<ZooGame> s_zoo({70}, {.fewestPlayers = 2});

namespace {
constexpr int KINDS = ZooGame::CARDS / 2, FIRST_SPECIAL = 17;
constexpr double OPENING = 4.5;     // the clients' title, from the start to the first turn
constexpr double LONGEST_TURN = 9;  // a client picks by itself two seconds before
constexpr double AFTER_LAST_PAIR = 25;
}  // namespace

ZooGame::ZooGame(Room& room) : StakeGame(room, "zoozoo_objecttable"), isOpen(CARDS) {
    DrawSeed();
    // Cards 0 and 1 get animal 1, cards 2 and 3 get animal 2, and so on, before the shuffle mixes
    // them.
    for (int card = 0; card < CARDS; ++card) animals.push_back(card / 2 + 1);
    for (size_t left = animals.size(); left > 1; --left)
        std::swap(animals[left - 1], animals[room.world.Dice() % left]);
    for (const Member* player : room.Players()) {
        order.push_back(player->Uid());
        m_scores[player->Uid()] = 0;
    }
    std::ranges::shuffle(order, room.world.Dice);
}

// ---- The start

// The first player is named last.
BodyWriter ZooGame::DescribeStart() const {
    BodyWriter body = BodyWriter().U32(m_pot).U8(uint8_t(order.size()));
    // With the order A, B, C this writes B, C, A.
    for (size_t i = 1; i <= order.size(); ++i) body.U32(order[i % order.size()]);
    return body;
}

void ZooGame::OnStartNamed() {
    StakeGame::OnStartNamed();
    Tell(FIRST_INIT, DescribeStart());  // once more, for somebody may have left since
    BeginTurn(pace.startAhead + OPENING);
}

void ZooGame::OnSpectatorMessage(const Member& member, uint8_t subType) {
    if (subType == FIRST_INIT) TellOnly(member, FIRST_INIT, DescribeStart());
}

void ZooGame::OnMessage(const Member& member, uint8_t subType, BodyReader& body) {
    if (subType == FIRST_INIT) return TellOnly(member, FIRST_INIT, DescribeStart());
    if (!IsRunning() || body.U32() != m_step || member.Uid() != OnTurn()) return;
    int first = body.U8();
    if (subType == SELECT_ONECARD && MayPick(first)) PickOne(first);
    if (subType != SELECT_CARDS) return;
    int second = body.U8();
    // The client must name the two cards just picked, in the same order; anything else is dropped
    // and the timer judges instead.
    if (m_picked == std::vector{first, second}) Judge(first, second);
}

// ---- Turns

bool ZooGame::MayPick(int card) const {
    return card >= 0 && card < CARDS && !isOpen[size_t(card)] && m_picked.size() < 2 &&
           !std::ranges::count(m_picked, card);
}

void ZooGame::BeginTurn(double delay) {
    m_picked.clear();
    const Member* player = room.Find(OnTurn());
    if (!player) return;
    // A computer starts after 1 to 2.19 seconds.
    double until = player->IsComputer() ? 1 + double(room.world.Dice() % 120) / 100 : LONGEST_TURN;
    After(delay + until, [this, uid = player->Uid(), step = m_step] { PickFor(uid, step); });
}

// A computer player, or one whose client is silent.
void ZooGame::PickFor(uint32_t uid, uint32_t step) {
    constexpr double BETWEEN = 0.8;
    if (step != m_step || uid != OnTurn()) return;
    if (m_picked.size() == 2) return Judge(m_picked[0], m_picked[1]);
    PickOne(ChooseCard());
    After(BETWEEN, [this, uid, step] { PickFor(uid, step); });
}

// Everybody remembers most of what has been seen.
int ZooGame::ChooseCard() const {
    std::vector<int> closed;
    for (int card = 0; card < CARDS; ++card)
        if (MayPick(card)) closed.push_back(card);
    auto isKnown = [&](int card) { return m_seen.contains(card) && MayPick(card); };
    // For the second pick this looks for the twin of the first card, and for the first pick for a
    // card whose twin has been seen as well.
    auto hasKnownTwin = [&](int card) {
        int animal = animals[size_t(card)];
        if (!m_picked.empty()) return isKnown(card) && animal == animals[size_t(m_picked[0])];
        return isKnown(card) && std::ranges::any_of(closed, [&](int other) {
                   return other != card && isKnown(other) && animals[size_t(other)] == animal;
               });
    };
    auto choice = std::ranges::find_if(closed, hasKnownTwin);
    // In one case of four the memory fails, and any closed card may be taken, even one known not
    // to match.
    bool remembers = room.world.Dice() % 4 != 0;
    if (remembers && choice != closed.end()) return *choice;
    std::vector<int> unseen = closed;
    std::erase_if(unseen, [this](int card) { return m_seen.contains(card); });
    // Without a known pair an unseen card is tried, as it may bring something new. Once all closed
    // cards have been seen, any of them will do.
    const std::vector<int>& choices = remembers && !unseen.empty() ? unseen : closed;
    return choices[room.world.Dice() % choices.size()];
}

void ZooGame::PickOne(int card) {
    m_picked.push_back(card);
    m_seen.insert(card);
    // The step stays the same here, since both picks and the judgement belong to one turn.
    Tell(SELECT_ONECARD, BodyWriter().U32(m_step).U8(uint8_t(card)).U32(uint32_t(animals[size_t(card)])));
}

void ZooGame::Judge(int first, int second) {
    uint32_t player = OnTurn();
    int animal = animals[size_t(first)];
    if (animal == animals[size_t(second)]) {
        isOpen[size_t(first)] = isOpen[size_t(second)] = true;
        // Animals 1 to 16 bring 100, those from 17 on 200.
        m_scores[player] += animal < FIRST_SPECIAL ? 100 : 200;
    } else {
        ++m_turn;
    }
    TellPair(player, first, second);
    // BeginTurn must come after TellPair, because its timer captures the step that TellPair has
    // just raised.
    if (std::ranges::count(isOpen, false)) return BeginTurn(0);
    Award(Leaders());
    After(AFTER_LAST_PAIR, [this] { Finish(); });
}

void ZooGame::TellPair(uint32_t prevUid, int first, int second) {
    // The message carries the step of the turn that ends; the next requests must have the one
    // after it.
    BodyWriter body = BodyWriter().U32(m_step++).U8(0).U32(prevUid).U32(OnTurn());
    body.U8(uint8_t(first)).U8(uint8_t(second));
    body.U32(uint32_t(animals[size_t(first)])).U32(uint32_t(animals[size_t(second)])).U8(CARDS);
    // Closed cards go out as 0, so that clients don't learn what lies under them.
    for (int card = 0; card < CARDS; ++card) body.U32(isOpen[size_t(card)] ? uint32_t(animals[size_t(card)]) : 0);
    body.U8(uint8_t(order.size()));
    for (uint32_t uid : order) body.U32(uid).U32(m_scores[uid]);
    Tell(SELECT_CARDS, body);
}

// Their turn passes on by a pair of the same card.
void ZooGame::OnLeave(Member& member) {
    auto place = std::ranges::find(order, member.Uid());
    if (place != order.end()) {
        bool hadTurn = member.Uid() == OnTurn();
        // m_turn only counts up, so it is brought into range while the order still has its old
        // size.
        size_t index = size_t(place - order.begin()), turn = m_turn % order.size();
        order.erase(place);
        // If A leaves A, B, C while C has the turn, 2 becomes 1, which is still C. If the one on
        // turn leaves, the index stays and means the player behind.
        m_turn = turn > index ? turn - 1 : turn;
        if (hadTurn && IsRunning() && order.size() > 1 && !IsAwarded())
            After(0, [this, uid = member.Uid()] {
                TellPair(uid, 0, 0);
                BeginTurn(0);
            });
    }
    StakeGame::OnLeave(member);
}

// ---- The end

std::vector<uint32_t> ZooGame::Leaders() {
    std::vector<uint32_t> leaders = order;
    std::erase_if(leaders, [this](uint32_t uid) {
        // Compares with `order`, as `leaders` is being rearranged meanwhile. Everybody who shares
        // the highest score remains.
        return std::ranges::any_of(order, [&](uint32_t other) { return m_scores[other] > m_scores[uid]; });
    });
    return leaders;
}

void ZooGame::TellResult() {
    if (!IsAwarded()) Award(Leaders());  // the others have left
    std::vector<uint32_t> ranked = order;
    std::ranges::stable_sort(ranked, std::greater{}, [this](uint32_t uid) { return m_scores[uid]; });
    std::vector<BodyWriter> rows;
    for (uint32_t uid : ranked) {
        const Member* member = room.Find(uid);
        if (!member) continue;
        // Equal scores share a rank and the next one is skipped: 300, 300 and 100 give 1, 1 and 3.
        auto rank = 1 + std::ranges::count_if(ranked, [&](uint32_t other) { return m_scores[other] > m_scores[uid]; });
        rows.push_back(PayOut(*member, size_t(rank)));
    }
    SendResult(rows);
}

}  // namespace Local
