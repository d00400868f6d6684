/*
 * Works out a round's traffic from the server's order, the stage's rules and a seeded generator.
 * PlanTraffic corrects the order and hands it to a Planner, which serves for one plan: it shares
 * the vehicles out among kinds, makes a coloured entry for each, shuffles them, groups them into
 * convoys and last gives each launch a time and a way. Every step draws from the same generator,
 * so a draw added, left out or moved changes all that follow it, and clients that differ in this
 * see different traffic.
 */
#include "games/bridge/traffic/traffic_plan.h"

#include "core/rules/custom_function_math.h"
#include "diag/debug.h"
#include "platform/device/chance.h"
#include "platform/scene/log.h"

const TrafficRules::Kind* TrafficRules::Find(TransportType type) const {
    auto found = std::ranges::find(kinds, type, &Kind::type);
    return found == kinds.end() ? nullptr : &*found;
}

namespace {

using Kind = TrafficRules::Kind;

// One vehicle, or one car of a train.
struct Entry {
    TransportType type;
    int color;
};

struct Share {
    const Kind* kind;
    int vehicles;
};

class Planner {
public:
    Planner(const TrafficOrder& order, const TrafficRules& rules, SubtractiveRandom& random)
        : m_order(order), m_rules(rules), m_random(random) {}

    TrafficPlan Plan();

private:
    int ColorBesides(int target);

    // ---- What drives
    std::vector<Share> ShareOut();
    void AskForObjects();
    void AskForColors();
    void Recolor(const std::vector<Share>& shares);
    void FormConvoys();

    // ---- When, and on which way
    float LastArrival();
    void SetShowTimes(TrafficPlan::Convoy& convoy);
    int ChooseWay(const Kind& kind, int cars, float& showTime);

    TrafficOrder m_order;
    const TrafficRules& m_rules;
    SubtractiveRandom& m_random;
    TrafficPlan m_plan;
    std::vector<Entry> m_entries;
    std::vector<float> m_nextTimes;  // from when on each way's entry is free
};

TrafficPlan Planner::Plan() {
    m_plan.question.color = m_random.Next(1, m_rules.colorCount + 1);
    if (m_order.questionType == RudevaBridge_QuestionType::Object)
        AskForObjects();
    else
        AskForColors();
    FormConvoys();
    float lastArrival = LastArrival();
    // Must follow LastArrival, which shortens the time itself. With 60 s ordered and a longest way
    // of 12 s, 48 are left; if the crowded ways need 58, several kinds get 58, while a single kind
    // keeps 48.
    if (m_order.objTypeCount > 1) m_order.time = std::max({m_order.time, lastArrival, 0.f});
    for (TrafficPlan::Convoy& convoy : m_plan.convoys) SetShowTimes(convoy);
    return std::move(m_plan);
}

// Draws again until the colour differs from the target. A target of 0 excludes nothing, since
// draws start at 1. With fewer than two colours the loop might never end, hence the early 0.
int Planner::ColorBesides(int target) {
    if (m_rules.colorCount < 2) return 0;
    int color = target;
    do color = m_random.Next(1, m_rules.colorCount + 1);
    while (color == target);
    return color;
}

// ---- What drives

std::vector<Share> Planner::ShareOut() {
    constexpr int KINDS_WITHOUT_BOATS = 2;
    std::vector<const Kind*> kinds;
    for (const Kind& kind : m_rules.kinds) kinds.push_back(&kind);
    CustomFunction::ShuffleList(kinds, &m_random);

    auto partOf = [this](const Kind& kind) { return float(m_order.showCount * int(kind.ratio)) * 0.01f; };
    size_t wanted = std::min(size_t(m_order.objTypeCount), kinds.size());
    std::vector<Share> shares;
    int sum = 0;
    for (const Kind* kind : kinds) {
        if (shares.size() == wanted) break;
        if (kind->type == TransportType::Boat && m_order.objTypeCount <= KINDS_WITHOUT_BOATS) continue;
        shares.push_back({kind, 0});
        sum += int(std::ceil(partOf(*kind)));
    }

    // The ratios are those of the shuffled kinds, also where a boat among them was passed over.
    int base = int(float(m_order.showCount - sum) / float(m_order.objTypeCount));
    // What the first kind has beyond the answer. Take 20 vehicles and ratios of 50 and 30: the
    // parts are 10 and 6, base is 2, the shares 12 and 8. If 15 of the first are asked for, spare
    // is -3: it gets 15, base falls to -1 and the other gets 5.
    int spare = base - m_order.answerCount + int(partOf(*kinds[0]));
    int total = 0;
    for (size_t i = 0; i < shares.size(); ++i) {
        bool isAsked = i == 0 && m_order.questionType == RudevaBridge_QuestionType::Object;
        if (isAsked && spare < 0) {
            shares[i].vehicles = m_order.answerCount;
            if (m_order.objTypeCount > 1) base += int(float(spare) / float(m_order.objTypeCount - 1));
        } else {
            // Base is negative when the ratios add up to more than the whole: two kinds of 100
            // percent and 20 vehicles give -10, thus 10 each.
            shares[i].vehicles = std::max(0, int(partOf(*kinds[i])) + base);
        }
        total += shares[i].vehicles;
    }
    // Hands out what rounding lost: 10 vehicles in three kinds of 25 percent start as 2, 2, 2 and
    // become 4, 3, 3. More of the asked kind does no harm, as only the first answerCount get the
    // asked colour.
    for (size_t i = 0; total < m_order.showCount; ++i, ++total) ++shares[i % shares.size()].vehicles;
    return shares;
}

// All cars of trains that don't count have one colour, so that every train is of one.
void Planner::AskForObjects() {
    int target = m_plan.question.color, trains = ColorBesides(target);
    std::vector<Share> shares = ShareOut();
    for (size_t i = 0; i < shares.size(); ++i) {
        TransportType type = shares[i].kind->type;
        for (int j = 0; j < shares[i].vehicles; ++j) {
            if (i == 0 && j < m_order.answerCount) {
                m_entries.push_back({type, target});
            } else if (type != TransportType::Subway) {
                // Only the asked kind must avoid the asked colour; on other kinds it may appear,
                // since they aren't counted.
                m_entries.push_back({type, ColorBesides(i == 0 ? target : 0)});
            } else if (i > 0) {
                m_entries.push_back({type, trains});
            } else if (shares.size() > 1) {
                // Surplus cars of an asked train can't have another colour, so they turn into one
                // of the other kinds, from index 1 on. With a single kind they are dropped.
                TransportType other = shares[size_t(m_random.Next(1, int(shares.size())))].kind->type;
                m_entries.push_back({other, ColorBesides(0)});
            }
        }
    }
    CustomFunction::ShuffleList(m_entries, &m_random);
    m_plan.question.type = shares[0].kind->type;
}

void Planner::AskForColors() {
    std::vector<Share> shares = ShareOut();
    for (const Share& share : shares)
        for (int j = 0; j < share.vehicles; ++j)
            m_entries.push_back({share.kind->type, ColorBesides(m_plan.question.color)});
    // This shuffle decides which vehicles become the answer, the one after Recolor spreads them
    // over the round; without it they would all come first.
    CustomFunction::ShuffleList(m_entries, &m_random);
    Recolor(shares);
    CustomFunction::ShuffleList(m_entries, &m_random);
}

// The first ones become the answer. Once a train is among them, no car of another colour can follow.
void Planner::Recolor(const std::vector<Share>& shares) {
    int trains = ColorBesides(m_plan.question.color);
    bool areTrainsAsked = false;
    for (size_t i = 0; i < m_entries.size(); ++i) {
        Entry& entry = m_entries[i];
        bool isTrain = entry.type == TransportType::Subway;
        if (int(i) < m_order.answerCount) {
            entry.color = m_plan.question.color;
            areTrainsAsked |= isTrain;
        } else if (isTrain && !areTrainsAsked) {
            entry.color = trains;
        } else if (isTrain && shares.size() == 1) {
            // All entries are trains here, so the list ends with the answer: of 20 cars with 8
            // asked for, 8 remain.
            m_entries.resize(i);
        } else if (isTrain) {
            while (entry.type == TransportType::Subway)
                entry.type = shares[size_t(m_random.Next(0, int(shares.size())))].kind->type;
        }
    }
}

void Planner::FormConvoys() {
    constexpr int FEWEST_MORE = 2, MOST_MORE = 4;  // cars behind the first
    // Taken from the entries, not from showCount, because cars may have been dropped; the round
    // ends after this many arrivals.
    m_plan.vehicles = int(m_entries.size());
    int room = 0;  // in the last train
    for (const Entry& entry : m_entries) {
        auto convoy = std::ranges::find(m_plan.convoys, entry.type, &TrafficPlan::Convoy::type);
        if (convoy == m_plan.convoys.end()) convoy = m_plan.convoys.insert(convoy, {entry.type, {}});
        // Joins the last train even if other kinds came in between, and ignores the entry's
        // colour. That works only because the steps before gave all subway entries the same one.
        if (entry.type == TransportType::Subway && room > 0) {
            ++convoy->launches.back().cars;
            --room;
            continue;
        }
        // A train gets 3 to 5 cars while there are enough: 10 cars with draws of 4, 2 and 3 make
        // trains of 5, 3 and 2.
        if (entry.type == TransportType::Subway) room = m_random.Next(FEWEST_MORE, MOST_MORE + 1);
        convoy->launches.push_back({.color = entry.color});
    }
}

// ---- When, and on which way

// If all set out as early as they can. What the longest way takes comes off the time in which they set out.
float Planner::LastArrival() {
    float longest = 0, latest = 0;
    for (const auto& [type, launches] : m_plan.convoys) {
        const Kind& kind = *m_rules.Find(type);
        std::vector<float> arrivals(kind.ways.size());
        for (size_t i = 0; i < launches.size(); ++i) {
            size_t w = i % arrivals.size();
            float speed = kind.speed * kind.ways[w].speed * m_order.speed, travel = kind.ways[w].length / 2 / speed;
            // The first launch on a way needs the whole trip, later ones only add their distance
            // behind it. With length 40, speed 2, gap 1 and car length 1, single vehicles arrive
            // after 10, 11 and 12 s.
            arrivals[w] += i < arrivals.size() ? travel + kind.length * float(launches[i].cars - 1) / speed
                                               : (kind.gap + kind.length * float(launches[i].cars)) / speed;
            latest = std::max(latest, arrivals[w]);
            longest = std::max(longest, travel);
        }
    }
    m_order.time = std::max(m_order.time - longest, 0.f);
    return latest - longest;
}

void Planner::SetShowTimes(TrafficPlan::Convoy& convoy) {
    const Kind& kind = *m_rules.Find(convoy.type);
    m_nextTimes.assign(kind.ways.size(), 0);
    float slot = m_order.time / float(convoy.launches.size());
    for (size_t i = 0; i < convoy.launches.size(); ++i) {
        Launch& launch = convoy.launches[i];
        // One random moment in each slot: at 3 s a slot, launch 4 falls between 12 and 15. Times
        // thus ascend, and waiting for a way in ChooseWay keeps them so.
        launch.showTime = slot * float(i) + slot * float(m_random.NextDouble());
        launch.way = ChooseWay(kind, launch.cars, launch.showTime);
    }
}

// The first way that is free, or the one that will be soonest: then the launch waits for it.
int Planner::ChooseWay(const Kind& kind, int cars, float& showTime) {
    std::vector<int> ways = CustomFunction::GetShuffleIndex(int(kind.ways.size()), &m_random);
    auto free = std::ranges::find_if(ways, [&](int way) { return m_nextTimes[size_t(way)] <= showTime; });
    bool isFree = free != ways.end();
    int chosen = isFree ? *free : *std::ranges::min_element(ways, {}, [this](int w) { return m_nextTimes[size_t(w)]; });
    float& next = m_nextTimes[size_t(chosen)];
    // If the ways are free at 9 and 7 and the launch is due at 6, it moves to 7 on the second.
    // That way then stays taken for the gap and all cars: 3 cars of length 1, gap 1 and speed 2
    // block it until 9.
    showTime = next = std::max(next, showTime);
    next += (kind.gap + kind.length * float(cars)) / (kind.speed * kind.ways[size_t(chosen)].speed * m_order.speed);
    return chosen;
}

}  // namespace

TrafficPlan PlanTraffic(TrafficOrder order, const TrafficRules& rules, SubtractiveRandom& random) {
    // Returns an empty plan without a draw; RoundStart completes such a round at once.
    if (order.objTypeCount < 1 || order.showCount < 1 || rules.kinds.empty()) {
        Log::Warning("Error transportInfos Input value - showCount : {}, objTypeCount : {}", order.showCount,
                     order.objTypeCount);
        return {};
    }
    if (int kinds = int(rules.kinds.size()); order.objTypeCount > kinds) {
        Log::Warning("Error transportInfos Count Over - transportInfos.Count : {}, objTypeCount : {}", kinds,
                     order.objTypeCount);
        // ShareOut divides by this number, so it must not exceed the kinds there are.
        order.objTypeCount = kinds;
    }
    if (order.answerCount > order.showCount) {
        Log::Warning("Error transportInfos showCount Over - showCount : {}, answerCount : {}", order.showCount,
                     order.answerCount);
        order.answerCount = order.showCount;
    }
    return Planner(order, rules, random).Plan();
}
