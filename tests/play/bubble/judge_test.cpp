/*
 * Checks the judging of one note and the scoring of many, without a scene. JudgeDiary plays a note
 * through NoteJudge in steps of a hundredth of a second and returns what the listener was told as
 * text, which is compared for the rules of a song and of a lesson. The scoring tests feed grades
 * straight into BubbleScore, where the beat numbers tell which notes were passed over.
 */
#include <gmock/gmock.h>

#include "bubble_bench.h"
#include "lobby/tutorial/tutorial_bubble_manager.h"
#include "lobby/tutorial/tutorial_mode.h"
#include "platform/device/chance.h"
#include "play/bubble/chart/key_note_info.h"
#include "play/bubble/judge/bubble_score.h"
#include "play/bubble/judge/lucky_notes.h"

namespace {

using Grade = eInGameJudgeType;

KeyNoteInfo ChartWithSingles(int count) {
    ChartFile file;
    for (int i = 0; i < count; ++i) file.notes.push_back(SingleAt(4 + i, {}, i == 0));
    KeyNoteInfo chart;
    chart.Parse(file.Bytes(), 0);
    return chart;
}

const NoteRules& LessonRules() {
    return TutorialBubbleManager::Rules(eTutorialMode::BUBBLE);
}

TEST(BubbleJudge, GradesAPressByItsDistance) {
    struct Case {
        float off, frame;
        Grade inSong, inLesson;
    };
    using enum eInGameJudgeType;
    // The song's limits widen with the length of a frame: 0.31 s off is a Miss at 0.0167 s, while
    // 0.329 s is still a Bad at 0.05 s. The lesson gives Crazy where the song is down to Cool, at
    // 0.11 s, but calls the same 0.329 s a Miss.
    for (Case one : std::vector<Case>{{0.02f, 0.0167f, Crazy, Crazy},
                                      {0.021f, 0.0167f, Wow, Crazy},
                                      {-0.1f, 0.0167f, Wow, Crazy},
                                      {0.11f, 0.0167f, Cool, Crazy},
                                      {-0.21f, 0.0167f, Bad, Bad},
                                      {0.31f, 0.0167f, Miss, Miss},
                                      {0.049f, 0.05f, Crazy, Crazy},
                                      {-0.129f, 0.05f, Wow, Crazy},
                                      {0.229f, 0.05f, Cool, Bad},
                                      {0.329f, 0.05f, Bad, Miss},
                                      {0.331f, 0.05f, Miss, Miss}}) {
        EXPECT_EQ(NoteRules::Song().Grade(one.off, one.frame), one.inSong) << one.off;
        EXPECT_EQ(LessonRules().Grade(one.off, one.frame), one.inLesson) << one.off;
    }
}

// Plays one note at 1 s, and writes down what its judge finds, each with the hundredth of a second.
class JudgeDiary : public NoteJudge::Listener {
public:
    // `moves` says when the finger presses (p), lets go (r), and slides off (o).
    std::string Play(ChartFile::Note note, const NoteRules& rules, std::map<int, char> moves) {
        KeyNoteInfo chart;
        chart.Parse(ChartFile{.notes = {note}}.Bytes(), 0);
        m_end = 100 + note.length * 25;
        NoteJudge judge(chart.GetTotalkeyNoteBaseInfo(0), rules, *this);
        for (m_now = 30; m_now < 400; ++m_now) {
            // The extra 0.001 s keeps rounding from putting a time just short of its hundredth.
            // Moves come before Advance, so a release in the frame of the last tick reaches the
            // judge first and must still count as held to the end.
            float time = float(m_now) / 100 + 0.001f;
            if (moves[m_now] == 'p') judge.Press(time, 0.01f);
            if (moves[m_now] == 'r') judge.Release(time);
            if (moves[m_now] == 'o') m_isOnHead = false;
            judge.Advance(time);
        }
        // Drops the space that Write puts before each entry. The text and the finger's state are
        // not reset, so a diary plays only one note.
        return m_text.substr(1);
    }

private:
    bool IsFingerOnHead() const override { return m_isOnHead; }
    bool HasHeadArrived() const override { return m_now >= m_end; }
    void OnWindowOpens() override {}
    void OnPressed(Grade) override {}
    void OnJudged(const Judgement& it) override {
        Write(std::string(it.isDrag ? "~" : "") + EnumName(it.grade).data());
    }
    void OnMissed(float) override { Write("lost"); }
    void OnFinished() override { Write("end"); }
    void Write(const std::string& what) { m_text += fmt::format(" {}@{}", what, m_now); }

    std::string m_text;
    int m_now = 0, m_end = 0;
    bool m_isOnHead = true;
};

TEST(BubbleJudge, FollowsANoteToItsEnd) {
    struct Case {
        ChartFile::Note note;
        std::map<int, char> moves;
        const char *inSong, *inLesson;
    };
    // In a chain the first tap sets the grade of the others: the tap at 140 is 0.15 s behind its
    // beat at 125 and still a Wow. In a song the third tap, due at 150, is given up at 180.
    auto single = SingleAt(1, {}), held = LongAt(1, {}, {200, 0}, 3), chain = ChainAt(1, {}, 3);
    // An untouched single note is lost 0.3 s after its time, at 130. A held one is given up at its
    // first tick, 125, and its ticks take the grade of its press: 0.15 s early makes Cool four
    // times. Letting go loses it at once in a song, but a lesson looks only at the next tick, so a
    // finger back at 140 keeps the tick at 150. Sliding off shows at the next tick in both.
    for (const Case& one : std::vector<Case>{
             {single, {{105, 'p'}, {107, 'r'}, {110, 'p'}}, "Wow@105 end@105", "Crazy@105 end@105"},
             {single, {}, "lost@130 end@130", "lost@130 end@130"},
             {single, {{60, 'p'}}, "Miss@60 end@60", "Miss@60 end@60"},
             {held,
              {{85, 'p'}, {180, 'r'}},
              "Cool@85 ~Cool@125 ~Cool@150 ~Cool@175 end@175",
              "Crazy@85 ~Crazy@125 ~Crazy@150 ~Crazy@175 end@175"},
             {held,
              {{100, 'p'}, {130, 'r'}, {140, 'p'}},
              "Crazy@100 ~Crazy@125 lost@130 end@175",
              "Crazy@100 ~Crazy@125 ~Crazy@150 ~Crazy@175 end@175"},
             {held,
              {{100, 'p'}, {175, 'r'}},
              "Crazy@100 ~Crazy@125 ~Crazy@150 ~Crazy@175 end@175",
              "Crazy@100 ~Crazy@125 ~Crazy@150 ~Crazy@175 end@175"},
             {held,
              {{100, 'p'}, {130, 'o'}},
              "Crazy@100 ~Crazy@125 lost@150 end@175",
              "Crazy@100 ~Crazy@125 lost@150 end@175"},
             {held, {{127, 'p'}}, "lost@125 end@175", "lost@125 end@175"},
             {held, {{50, 'r'}, {100, 'p'}, {110, 'r'}}, "Crazy@100 lost@110 end@175", "Crazy@100 lost@125 end@175"},
             {LongAt(1, {}, {}, 0), {{100, 'p'}}, "Crazy@100 end@100", "Crazy@100 end@100"},
             {LongAt(1, {}, {}, 0), {}, "lost@130 end@130", "lost@130 end@130"},
             {chain,
              {{92, 'p'}, {140, 'p'}, {175, 'p'}},
              "Wow@92 Wow@140 Wow@175 end@175",
              "Crazy@92 Crazy@140 Crazy@175 end@175"},
             {chain,
              {{100, 'p'}, {120, 'p'}},
              "Crazy@100 Crazy@120 lost@180 end@180",
              "Crazy@100 Crazy@120 lost@205 end@205"},
             {chain, {{135, 'p'}}, "lost@130 end@180", "lost@130 end@175"},
             {chain, {{60, 'p'}}, "Miss@60 lost@180 end@180", "lost@60 end@60"},
         }) {
        EXPECT_EQ(JudgeDiary().Play(one.note, NoteRules::Song(), one.moves), one.inSong);
        EXPECT_EQ(JudgeDiary().Play(one.note, LessonRules(), one.moves), one.inLesson);
    }
}

TEST(BubbleScoring, BonusesGrowWithTheCombo) {
    for (auto [combo, bonus] : {std::pair(1u, 0u), {2, 28}, {10, 225}, {50, 735}, {100, 990}, {1000, 1427}})
        EXPECT_EQ(BubbleScore::ComboBonus(combo), bonus);
    for (auto [combo, bonus] : {std::pair(1, 1362u), {2, 1499}, {8, 1999}, {10, 2099}, {20, 2399}, {100, 2835}})
        EXPECT_EQ(BubbleScore::MissionBonus(MISSION_JUDGE::ALL_CRAZY, combo), bonus);
    // Lower judgements get a part of the same bonus: of the 2099 for 10, about half, about a
    // sixth, and nothing for COOL.
    EXPECT_EQ(BubbleScore::MissionBonus(MISSION_JUDGE::ALL_WOW, 10), 1049u);
    EXPECT_EQ(BubbleScore::MissionBonus(MISSION_JUDGE::ALL_COMBO, 10), 349u);
    EXPECT_EQ(BubbleScore::MissionBonus(MISSION_JUDGE::COOL, 10), 0u);
}

TEST(BubbleScoring, GradesAMissionByItsWorstNoteAndItsHits) {
    // A digit is the grade of a note, from 0 for Miss to 4 for Crazy.
    for (auto [grades, judge] : {std::pair<std::string_view, MISSION_JUDGE>("44444444", MISSION_JUDGE::ALL_CRAZY),
                                 {"44434444", MISSION_JUDGE::ALL_WOW},
                                 {"43424444", MISSION_JUDGE::ALL_COMBO},
                                 {"44414444", MISSION_JUDGE::COOL},
                                 {"402030400", MISSION_JUDGE::COOL},
                                 {"401030400", MISSION_JUDGE::BAD},
                                 {"101000100", MISSION_JUDGE::MISS},
                                 {"0", MISSION_JUDGE::MISS}}) {
        KeyNoteInfo chart = ChartWithSingles(9);
        BubbleScore score(chart);
        score.StartMission(int(grades.size()));
        // Each beat names its successor as the next, so none is passed over. Without a Miss or Bad
        // the worst note decides. Otherwise the hits do, and a Bad is no hit: 402030400 has 4 of 9
        // and is COOL, while 401030400 has 3 and is BAD.
        for (int beat = 1; char grade : grades) score.Count(Grade(grade - '0'), beat, beat + 1, false), ++beat;
        EXPECT_EQ(score.JudgeMission(), judge) << grades;
    }
}

TEST(BubbleScoring, NotesThatWerePassedOverOrNeverReachedAreMisses) {
    KeyNoteInfo chart = ChartWithSingles(9);
    BubbleScore score(chart);
    score.Count(Grade::Crazy, 1, 2, false);
    // Beat 2 names itself as the next, so the drag tick that follows passes over nothing. A drag
    // is worth half: 800 + 28 for the second hit, then 400 + 56 for the third.
    score.Count(Grade::Wow, 2, 2, false);
    score.Count(Grade::Wow, 2, 3, true);
    EXPECT_EQ(score.Score(), 1400u + (800 + 28) + (400 + 56));
    // Beat 3 was due, so 3 and 4 become misses and the combo starts again at 1, without a bonus.
    score.Count(Grade::Cool, 5, 6, false);
    EXPECT_EQ(score.Combo(), 1u);
    score.Count(Grade::Bad, 6, 7, true);
    EXPECT_EQ(score.Combo(), 0u);
    EXPECT_EQ(score.Score(), 2684u + 400 + 100);
    // Beats 7 to 9 were never reached and join the two passed over, 2 + 3. Beat 2 was counted
    // twice, which is why the grades add up to 10 for 9 notes.
    EXPECT_EQ(score.Result(), (NoteResult{9, 1, 2, 1, 1, 2 + 3, 3, 0}));
}

TEST(BubbleScoring, OnlySingleNotesGetLuckyCoins) {
    // The chart has three single notes, so 9 coins still make only 3 of them lucky.
    for (auto [coins, lucky] : {std::pair(0, 0), {2, 2}, {9, 3}}) {
        KeyNoteInfo chart;
        ChartFile file{
            .notes = {SingleAt(1, {}), ChainAt(2, {}, 2), SingleAt(3, {}), LongAt(4, {}, {}, 2), SingleAt(5, {})}};
        chart.Parse(file.Bytes(), 0);
        const auto& notes = chart.GetKeyNoteBaseInfoList();
        ChanceSequence chance(7);
        ChooseLuckyNotes(notes, coins, chance);
        EXPECT_EQ(notes[0]->isLucky + notes[2]->isLucky + notes[4]->isLucky, lucky);
        EXPECT_FALSE(notes[1]->isLucky || notes[3]->isLucky);
    }
}

}  // namespace
