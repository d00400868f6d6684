/*
 * Checks the motion book from two sides: short motions written inside the tests show how the text
 * is read, and the sample world's motions and tables are then measured in space. The measuring
 * tests ask a motion for its pose at a beat, turn that into one matrix per bone and compare
 * distances in metres. Written builds a new book for each text, while Book reads the sample
 * motions once and shares them. Dances and EachRow lead from table rows to the motions they name.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "data/xml/sheet.h"
#include "data/xml/table_sheets.h"
#include "figures/motion_book.h"
#include "figures/skeleton.h"
#include "packer/props.h"
#include "packer/solid.h"
#include "platform/device/files.h"
#include "platform/scene/entity.h"

namespace {

using Places = std::vector<glm::mat4>;

// Column 3 of a bone's matrix is its translation, so this is where the joint is. The prefix is
// added here, while callers of Bones::Number have to spell it out.
glm::vec3 PlaceOf(const Places& places, const std::string& bone) {
    return places[size_t(Bones::Number("Bip01 " + bone))][3];
}

Places PlacesAt(const FigureMotion& motion, float beat, const Physique& physique = {}) {
    return motion.PoseAt(beat).Places(physique);
}

// ---- How motions are written

FigureMotion Written(const std::string& text) {
    // These two poses stand before each text, so a case may use stand and lean without describing
    // them. The text itself must contain a motion called "it".
    return MotionBook("pose stand feet 9 0 0 hands 10 -50 0\npose lean hips 10 0 0 rfoot 30 0 0\n" + text).Get("it");
}

std::vector<float> HipsAtKeys(const FigureMotion& motion) {
    std::vector<float> sides;
    for (const FigureMotion::Key& key : motion.keys) sides.push_back(key.posture.Three(Posture::HIPS).x);
    return sides;
}

TEST(MotionText, KeysAreKeptMirroredRepeatedAndBorrowed) {
    // The numbers are the sideways hips at each key. A motion that runs once starts from stand (0)
    // unless its first key takes 0 beats, and a loop starts from its last key, hence 10, 3, 10. A
    // key that names only the head keeps the hips it had. On a line of its own mirror repeats all
    // keys so far, within a line only that line's: 10, -10, and times 2 doubles that. "play ~other
    // 2" takes the first 2 beats mirrored: keys at .5 and 2 give -3 and -10, and the 7 is cut off.
    const std::pair<const char*, std::vector<float>> CASES[] = {
        {"once it\n 1 lean | 1 head 5 | 1 ~lean", {0, 10, 10, -10}},
        {"once it\n 0 hips 3 | 1 lean  # a remark", {3, 10}},
        {"loop it\n 1 hips 3 | 1 lean", {10, 3, 10}},
        {"once it\n 1 hips 3\n 1 lean | mirror | times 2", {0, 3, 10, -10, 10, -10}},
        {"once it\n 1 hips 3\n 1 lean\n mirror", {0, 3, 10, -3, -10}},
        {"once it\n play ~other 2 | 1 hips 1\nonce other\n .5 hips 3 | 1.5 lean | 1 hips 7", {0, -3, -10, 1}},
    };
    for (const auto& [text, hips] : CASES) EXPECT_EQ(HipsAtKeys(Written(text)), hips) << text;
    // The beats add up to 1.5, and at 90 a minute each lasts 2/3 of a second.
    EXPECT_FLOAT_EQ(Written("once it tempo 90\n 1 lean | .5 stand").Seconds(), 1);
}

TEST(MotionText, FaultsAreNamed) {
    const std::pair<const char*, const char*> CASES[] = {
        {"once it\n 1 leen", "no file describes the pose \"leen\""},
        {"once it\n lean", "a key begins with its beats"},
        {"once it\n 1 hips 1 2 3 4", "\"hips\" takes one to 3 numbers"},
        {"once it\n 1 lean | 0 stand", "only its first keys may take no time"},
        {"once it\n 0 lean", "it takes no time"},
        {"once it tempo\n 1 lean", "\"tempo\" can't stand so"},
        {"once it\n play it", "\"it\" is made of itself"},
        {"pose lean head 1", "\"lean\" is described twice"},
        {"twice it", "begins no pose and no motion"},
    };
    // A reader of the message must learn which word or key is at fault, so its text is compared
    // and not just the type of the error.
    for (const auto& fault : CASES)
        EXPECT_THAT([&] { Written(fault.first); }, testing::ThrowsMessage<Error>(testing::HasSubstr(fault.second)));
}

TEST(MotionText, LimbsReachTheirPlacesAndFeetStep) {
    // The text counts in centimetres and from the body outwards, so the left foot's 40 becomes x =
    // -0.4. The right foot isn't named and has to stay at stand's 9.
    FigureMotion motion = Written("once it\n 1 lfoot 40 0 20 rhand 20 10 30 | 1 slide lfoot 9 0 0");
    Places there = PlacesAt(motion, 1);
    // Ankles are 9 above the sole; the hips had to sink for this one.
    EXPECT_LT(glm::distance(PlaceOf(there, "L Foot"), {-0.4f, 0.09f, 0.2f}), 0.002f);
    EXPECT_LT(glm::distance(PlaceOf(there, "R Foot"), {0.09f, 0.09f, 0}), 0.002f);
    // The hand is aimed by its palm, 0.07 along the hand bone from the wrist, and its target 20 10
    // 30 is measured from the upper arm's joint.
    glm::vec3 palm = there[size_t(Bones::Number("Bip01 R Hand"))] * glm::vec4(0.07f, 0, 0, 1);
    EXPECT_LT(glm::distance(palm - PlaceOf(there, "R UpperArm"), {0.2f, 0.1f, 0.3f}), 0.002f);
    // Halfway through a step the ankle must be at least 5 cm above its resting height of 0.09,
    // whereas a slide keeps it down.
    EXPECT_GT(PlaceOf(PlacesAt(motion, 0.5f), "L Foot").y, 0.14f);
    EXPECT_NEAR(PlaceOf(PlacesAt(motion, 1.5f), "L Foot").y, 0.09f, 0.002f);
}

// ---- The sample world's

const MotionBook& Book() {
    static const MotionBook book(MotionBook::TextOf("content/motions"));
    return book;
}

void EachRow(const std::string& file, const std::function<void(SheetRow&)>& use) {
    for (SheetRow row : Sheet(TableSheets::FillIn(*Files::Read("content/tables/" + file)))) use(row);
}

std::vector<FigureMotion> Dances(const std::string& table, const std::string& id) {
    std::vector<FigureMotion> dances;
    EachRow(table, [&](SheetRow& row) {
        if (row.Text("ID") != id) return;
        dances.push_back(Book().Get(row.Text("Nomal")));
        // A dance listed under one tempo but written for another would run too fast or too slow
        // for its songs.
        EXPECT_EQ(row.Get<float>("Standard_Bpm"), dances.back().tempo) << dances.back().name;
    });
    return dances;
}

// How far head, hands and feet are from each other in two poses, on average.
float Difference(const Places& a, const Places& b) {
    float sum = 0;
    for (const char* bone : {"Head", "L Hand", "R Hand", "L Foot", "R Foot"})
        sum += glm::distance(PlaceOf(a, bone), PlaceOf(b, bone));
    return sum / 5;
}

// Looks at two points under each foot, 0.06 behind and 0.15 ahead of the ankle, so a foot tilted
// onto heel or toes is measured where it is lowest.
float LowestSole(const Places& places) {
    float lowest = 1000;
    for (const char* foot : {"Bip01 L Foot", "Bip01 R Foot"})
        for (float ahead : {-0.06f, 0.15f})
            lowest = std::min(lowest, (places[size_t(Bones::Number(foot))] * glm::vec4(0, -0.09f, ahead, 1)).y);
    return lowest;
}

TEST(SampleMotions, StandOnTheFloorAndNeverInIt) {
    for (const std::string& name : Book().Names()) {
        FigureMotion motion = Book().Get(name);
        float deepest = 0, highest = 0;
        for (float beat = 0; beat <= motion.Beats(); beat += 0.125f) {
            Posture posture = motion.PostureAt(beat);
            Places places = PlacesAt(motion, beat);
            // A figure placed below zero takes its floor along: AT.y = -20 puts the floor at -0.2.
            // One that is lifted doesn't, so the floor stays at 0 during a jump.
            float up = posture.Three(Posture::AT).y / 100, floor = std::min(up, 0.f);
            deepest = std::min(deepest, LowestSole(places) - floor);
            for (const char* joint : {"L Calf", "R Calf", "L Hand", "R Hand", "HeadNub", "Pelvis"})
                deepest = std::min(deepest, PlaceOf(places, joint).y - floor);
            // Floating is only judged while the figure isn't lifted and at least one foot is meant
            // to be down.
            bool isStanding =
                up <= 0 && std::min(posture.Three(Posture::L_FOOT).y, posture.Three(Posture::R_FOOT).y) <= 0;
            if (isStanding) highest = std::max(highest, LowestSole(places) - floor);
        }
        EXPECT_GT(deepest, -0.02f) << name;
        EXPECT_LT(highest, 0.02f) << name;
    }
}

TEST(SampleMotions, NeverJumpAndLoopsClose) {
    for (const std::string& name : Book().Names()) {
        FigureMotion motion = Book().Get(name);
        // A joint that flips turns as far in a moment as in a whole frame.
        constexpr float STEP = 1 / 64.f, MOST_DEGREES = 35;
        BonePose before = BonePose::Of(motion.PostureAt(0));
        float most = 0;
        // Goes one step past the end, so what follows the last key is checked for a jump as well.
        for (float beat = STEP; beat <= motion.Beats() + STEP; beat += STEP) {
            BonePose now = BonePose::Of(motion.PostureAt(beat));
            // The angle between two quaternions is twice the arc cosine of their dot product: 0.5
            // means 120 degrees. The absolute value is needed because q and -q are the same turn,
            // and the limit of 1 because rounding above it would make acos return NaN, which
            // std::max would then pass over.
            for (size_t i = 0; i < now.turns.size(); ++i)
                most = std::max(most, 2 * std::acos(std::min(std::abs(glm::dot(now.turns[i], before.turns[i])), 1.f)));
            before = now;
        }
        EXPECT_LT(glm::degrees(most), MOST_DEGREES) << name;
        if (motion.isLooping)
            EXPECT_LT(Difference(PlacesAt(motion, 0), PlacesAt(motion, motion.Beats() - 0.001f)), 0.005f) << name;
    }
}

TEST(SampleDances, FillTheirMissionsInEveryTempo) {
    for (const char* tempo : {"69", "87", "106", "128", "155", "192"})
        for (auto [id, beats] : {std::pair("501", 4), {"511", 8}, {"601", 4}, {"611", 4}}) {
            std::vector<FigureMotion> dances = Dances(fmt::format("dancetable_{}.xml", tempo), id);
            // A song draws ten different ones of each kind, and the second draw needs some that the first left.
            EXPECT_GE(dances.size(), 12u) << tempo << " " << id;
            for (const FigureMotion& dance : dances) EXPECT_FLOAT_EQ(dance.Beats(), float(beats)) << dance.name;
        }
}

TEST(SampleDances, LandOnTheBeat) {
    for (const char* id : {"501", "511"})
        for (const FigureMotion& dance : Dances("dancetable_128.xml", id)) {
            // Average speed of head, hands and feet, in metres per beat, at one offset within the
            // beats. An offset of 0.25 in a dance of 4 beats samples 0.25, 1.25, 2.25 and 3.25,
            // each over a span of 0.06 beats.
            auto speedAt = [&](float offset) {
                float sum = 0;
                for (float beat = offset; beat < dance.Beats(); ++beat)
                    sum += Difference(PlacesAt(dance, beat - 0.03f), PlacesAt(dance, beat + 0.03f));
                return sum / dance.Beats() / 0.06f;
            };
            float between = (speedAt(0.25f) + speedAt(0.5f) + speedAt(0.75f)) / 3;
            // Without this a dance that stands still could reach the next check with nothing but
            // noise to compare.
            EXPECT_GT(between, 0.2f) << dance.name << " hardly moves";
            EXPECT_LT(speedAt(0), between / 2) << dance.name;
        }
}

TEST(SampleDances, DifferAtAGlance) {
    for (const char* id : {"501", "511"}) {
        std::vector<FigureMotion> dances = Dances("dancetable_128.xml", id);
        for (size_t a = 0; a < dances.size(); ++a)
            for (size_t b = 0; b < a; ++b) {
                float sum = 0;
                for (float beat = 0; beat < dances[a].Beats(); ++beat)
                    sum += Difference(PlacesAt(dances[a], beat), PlacesAt(dances[b], beat));
                EXPECT_GT(sum / dances[a].Beats(), 0.18f) << dances[a].name << " and " << dances[b].name;
            }
    }
}

TEST(SampleMotions, WhatTheRightHandHoldsStaysOutOfTheBody) {
    GltfWriter file;
    std::vector<glm::vec3> stick = Props::Make({"", "acc", "acc_glow_stick"}).SurfaceIn(file, "stick").positions;
    // The point farthest from the origin is taken as the stick's end, which presumes that the prop
    // is modelled with its grip at the origin.
    glm::vec3 tip = *std::ranges::max_element(stick, {}, [](const glm::vec3& point) { return glm::length(point); });

    std::vector<FigureMotion> motions = Dances("dancetable_128.xml", "511");
    for (const char* name : {"stand1", "stand2", "stand3", "walk", "wait", "shop_idle", "quiz_stand"})
        motions.push_back(Book().Get(name));
    for (const FigureMotion& motion : motions) {
        float closest = 1;
        for (float beat = 0; beat < motion.Beats(); beat += 0.25f) {
            Places places = PlacesAt(motion, beat);
            glm::vec3 waist = PlaceOf(places, "Pelvis"), spine = PlaceOf(places, "Neck") - waist;
            for (float share : {0.4f, 0.6f, 0.8f, 1.f}) {
                glm::vec3 point = places[size_t(Bones::Number("Bip01 R Hand"))] * glm::vec4(tip * share, 1);
                // Finds the nearest point on the line from pelvis to neck, as a share of its
                // length. With the spine 0.5 long, a point level with its middle gives 0.125 /
                // 0.25 = 0.5. The clamp keeps points above the neck or below the pelvis from being
                // measured to a line that goes on without end.
                float up = std::clamp(glm::dot(point - waist, spine) / glm::dot(spine, spine), 0.f, 1.f);
                closest = std::min(closest, glm::distance(point, waist + spine * up));
            }
        }
        EXPECT_GT(closest, 0.09f) << motion.name;  // the trunk is 0.1 deep to either side
    }
}

TEST(SampleMotions, PartnersMeet) {
    // Both motions are placed around the same origin with no offset between them, so the "_back"
    // one has to contain the partner's distance and turn itself.
    auto gap = [](const char* asking, const char* bone, const char* other, float beat) {
        return glm::distance(PlaceOf(PlacesAt(Book().Get(asking), beat), bone),
                             PlaceOf(PlacesAt(Book().Get(asking + std::string("_back")), beat), other));
    };
    EXPECT_LT(gap("high_five", "L Hand", "R Hand", 1.5f), 0.2f);  // between the wrists
    EXPECT_LT(gap("side_by_side", "R Hand", "L Hand", 0), 0.15f);
    EXPECT_LT(gap("hug", "Spine1", "Spine1", 3), 0.4f);
    EXPECT_GT(gap("hug", "HeadNub", "HeadNub", 3), 0.3f);
}

TEST(SampleMotions, TablesTellTheirTrueLengths) {
    size_t rows = 0;
    auto hasTimes = [](const std::string& file) {
        return Files::Read("content/tables/" + file)->find("<PlayTime>") != std::string::npos;
    };
    std::vector<std::string> files = Files::ListAllFiles("content/tables");
    std::erase_if(files, std::not_fn(hasTimes));
    for (const std::string& file : files)
        EachRow(file, [&](SheetRow& row) {
            std::string path = row.Has("PlayTime") && row.Has("Path") ? row.Text("Path") : "";
            if (path.find("/animation/") == path.npos && path.find("/dance/") == path.npos) return;
            FigureMotion motion = Book().Get(row.Text("AssetName"));
            EXPECT_NEAR(row.Get<float>("PlayTime"), motion.Seconds(), 0.01f) << file << " " << motion.name;
            if (row.Has("Loop")) EXPECT_EQ(row.Get<bool>("Loop"), motion.isLooping) << file << " " << motion.name;
            ++rows;
        });
    // Rows that lack the columns or point elsewhere are passed over, so this makes sure that the
    // loop compared something.
    EXPECT_GT(rows, 0u);

    std::map<std::string, float> lengths;
    EachRow("danceabtable.xml", [&](SheetRow& row) { lengths[row.Text("AssetName")] = row.Get<float>("Length"); });
    // A dance that the table lacks gets a length of 0 from the map and fails here too.
    for (const char* id : {"501", "511", "601", "611"})
        for (const FigureMotion& dance : Dances("dancetable_128.xml", id))
            EXPECT_FLOAT_EQ(lengths[dance.name], dance.Seconds()) << dance.name;
}

TEST(SampleSheets, ARowStandsForSeveralAndNamesItsCells) {
    // Lists under "each" advance together: M1 goes with a and F2 with b, which makes two rows and
    // not four. The second item's own cells replace both lists, so it stays a single row. $(None)
    // names no cell and is left as it stands. Lists of different lengths, such as 2 and 3, can't
    // be paired and throw.
    std::string sheet =
        R"x(<Sheet1><Default><Body each="M1 F2"/><Form each="a b"/><Key>$(Id)_$(Form)$(None)</Key></Default>
                           <Item><Id>1</Id></Item><Item><Id>2</Id><Body>M3</Body><Form>c</Form></Item></Sheet1>)x";
    std::vector<std::string> rows;
    for (SheetRow row : Sheet(TableSheets::FillIn(sheet))) rows.push_back(row.Text("Body") + " " + row.Text("Key"));
    EXPECT_THAT(rows, testing::ElementsAre("M1 1_a$(None)", "F2 1_b$(None)", "M3 2_c$(None)"));
    EXPECT_THROW(TableSheets::FillIn(R"(<Sheet1><Item><A each="1 2"/><B each="1 2 3"/></Item></Sheet1>)"), SheetError);
}

}  // namespace
