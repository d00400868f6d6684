/*
 * Films six avatars side by side in one look after another and gathers the pictures into sheets,
 * while checking that nothing they wear strays from them. Show handles one look: it dresses all
 * six, waits, lets them walk, checks them, lines them up and films. The tests and ShowAccessories
 * decide which looks are passed to it. Full sheets are written as soon as their last picture is
 * in, and the destructor writes one that is partly filled.
 */
#include "app/scene_manager.h"
#include "avatar/model/char_ctrl.h"
#include "platform/device/files.h"
#include "platform/physics/collider.h"
#include "platform/stage/mesh_renderer.h"
#include "render_bench.h"

// All six figures wear every item of the sample world, and walk in it. The sheets lie in run/screens/avatar/.
class Gallery : public RenderBench {
protected:
    static constexpr int COLUMNS = 3, ROWS = 4, WIDTH = 640, HEIGHT = 360;

    Gallery() {
        SceneManager::SetNowScene(SCENE::WAITINGROOM);
        SceneObject& floor = Scene::Create("Floor");
        floor.SetTag("Walking Zone");
        floor.Add<BoxCollider>().SetSize({40, 1, 40});
        for (FIGURE figure : FIGURES) avatars.push_back(&Add(UsualLook(figure)));
    }
    // GoogleTest destroys the fixture while the test is still the current one, so SaveSheet can
    // still ask for its name.
    ~Gallery() override { SaveSheet(); }

    void Show(const std::string& what, const std::function<void(FigureChar&)>& change, float apart = 0.8f) {
        for (size_t i = 0; i < avatars.size(); ++i) {
            // Each change starts from the usual look, so nothing carries over from the picture
            // before.
            FigureChar look = UsualLook(FIGURES[i]);
            change(look);
            CustomFunction::InputCharInfo(*avatars[i], look, false);
            Ctrl(i).CompulsionStop();
        }
        ASSERT_TRUE(Settle()) << what;
        // Starting from the origin makes the distance from it, checked below, the way each avatar
        // has walked.
        for (CharInfo* avatar : avatars) avatar->Object().SetPosition(glm::vec3(0));
        // Most come nearer; one shows its back, and one its side.
        for (size_t i = 0; i < avatars.size(); ++i) Ctrl(i).SetMove(FromEuler({0, WAYS[i], 0}) * glm::vec3(0, 0, 1));
        bench.StepSeconds(0.9);
        for (size_t i = 0; i < avatars.size(); ++i) {
            EXPECT_GT(glm::length(avatars[i]->Object().Position()), 0.1f) << what;
            // The reach is at least 1.3: a spacing of 0.8 still allows 1.3, while one of 2.2
            // allows 2.2.
            ExpectAllAround(*avatars[i], what, std::max(apart, 1.3f));
            // With a spacing of 0.8 the six stand from x = -2 to x = 2, centred on the camera.
            avatars[i]->Object().SetPosition({(float(i) - 2.5f) * apart, 0, 0});
        }
        bench.Step();
        Film({0, 1.05f + apart * 0.1f, 0}, apart * 3.6f);
        AddToSheet();
    }
    void ShowAccessories(bool (*isMeant)(ACCESSORY_TYPE), float apart) {
        for (const auto& [id, item] : ItemManager::Item()->GetAccItem()) {
            if (!isMeant(item->Type)) continue;
            Show(
                item->ItemName, [id = id](FigureChar& look) { look.AddAcc(id); }, apart);
            // An item of the SKIN slot brings no object of its own, so there its slot has to stay
            // empty.
            bool isWorn = item->Type != ACCESSORY_TYPE::SKIN;
            for (CharInfo* avatar : avatars) EXPECT_EQ(bool(avatar->GetCharRnd()->GetObj(item->Type)), isWorn) << id;
        }
    }

    std::vector<CharInfo*> avatars;

private:
    static constexpr float WAYS[] = {0, 25, -20, 10, 140, -70};

    CharCtrl& Ctrl(size_t i) { return *avatars[i]->Object().Get<CharCtrl>(); }

    static void ExpectAllAround(CharInfo& avatar, const std::string& what, float reach) {
        auto expectNear = [&](const SceneObject& part) {
            // Height is left out of the distance, so things may float above an avatar but not
            // drift sideways.
            glm::vec3 off = part.Position() - avatar.Object().Position();
            EXPECT_LT(glm::length(glm::vec2(off.x, off.z)), reach) << what << ": " << part.Path();
        };
        for (Ref<MeshRenderer> mesh : avatar.Object().GetAllInChildren<MeshRenderer>()) expectNear(mesh->Object());
        for (Ref<SkinnedRenderer> mesh : avatar.Object().GetAllInChildren<SkinnedRenderer>()) {
            EXPECT_EQ(mesh->Object().Layer(), 0) << what << ": " << mesh->Object().Path();
            for (Ref<SceneObject> bone : mesh->Bones()) {
                // A missing bone ends the check here, before the next line would dereference it.
                ASSERT_TRUE(bone) << what << ": " << mesh->Object().Path();
                expectNear(*bone);
            }
        }
    }

    void AddToSheet() {
        Image picture = bench.Picture().Scaled(WIDTH, HEIGHT);
        // The sheet is filled from the top left, with rows counted from the bottom. For m_count =
        // 4 the column is 1 and the row is 1, so left is 640 and bottom is (4 - 1 - 1) * 360 =
        // 720.
        int left = m_count % COLUMNS * WIDTH, bottom = (ROWS - 1 - m_count / COLUMNS % ROWS) * HEIGHT;
        for (int y = 0; y < HEIGHT; ++y) std::memcpy(m_sheet.At(left, bottom + y), picture.At(0, y), WIDTH * 4);
        if (++m_count % (COLUMNS * ROWS) == 0) SaveSheet(true);
    }
    void SaveSheet(bool isFull = false) {
        // At a multiple of 12, zero included, nothing is waiting to be written, so the destructor
        // adds no empty sheet.
        if (!isFull && m_count % (COLUMNS * ROWS) == 0) return;
        const char* test = testing::UnitTest::GetInstance()->current_test_info()->name();
        // The number starts at 1: twelve pictures give sheet 1, and the thirteenth begins sheet 2.
        Files::Write(fmt::format("run/screens/avatar/{}{}.png", test, (m_count - 1) / (COLUMNS * ROWS) + 1),
                     m_sheet.ToPng());
        // A blank sheet keeps old pictures out of the places that the next one may leave unfilled.
        m_sheet = Image(COLUMNS * WIDTH, ROWS * HEIGHT);
    }

    Image m_sheet{COLUMNS * WIDTH, ROWS* HEIGHT};
    int m_count = 0;
};

TEST_F(Gallery, Figures) {
    Settle();
    for (size_t i = 0; i < avatars.size(); ++i) avatars[i]->Object().SetPosition({(float(i) - 2.5f) * 0.66f, 0, 0});
    Film({0, 1.02f, 0}, 2.4f);
    bench.Step(10);
    Save("figures");
    for (CharInfo* avatar : avatars) {
        EXPECT_TRUE(MovesWith(avatar->Object(), avatar->GetCharRnd()->GetBody()));
        EXPECT_EQ(avatar->Object().GetAllInChildren<SkinnedRenderer>().size(), 5u);
        // Cameras frame an avatar by these heights.
        EXPECT_NEAR(avatar->GetCharRnd()->m_headHeight()->Position().y,
                    CustomFunction::GetDefaultHeadHeight(avatar->Figure()), 0.16f);
    }
}

TEST_F(Gallery, Parts) {
    // The nth of each place together, until no place has more.
    std::map<FIGURE, std::map<PARTS_TYPE, std::vector<int>>> parts;
    size_t most = 0;
    for (const auto& [id, item] : ItemManager::Item()->GetPartsItem()) {
        parts[item->Figure][item->Type].push_back(id);
        most = std::max(most, parts[item->Figure][item->Type].size());
    }
    for (size_t nth = 0; nth < most; ++nth)
        Show(fmt::format("parts {}", nth), [&](FigureChar& look) {
            // Shorter lists start again: with three hairs, nth = 4 shows the one at index 1.
            for (const auto& [place, ids] : parts[look.m_Figure]) look.SetPart(ids[nth % ids.size()]);
        });
}

TEST_F(Gallery, Sets) {
    constexpr int BOMB = 30011;  // the prison's; it has no figure, and nobody wears it
    std::map<FIGURE, std::vector<int>> sets;
    for (const auto& [id, item] : ItemManager::Item()->GetSetItem())
        if (id != BOMB) sets[item->Figure].push_back(id);
    // M1 sets the number of rounds, and the others wrap round, so each figure needs at least one
    // set for the remainder to be defined.
    for (size_t nth = 0; nth < sets[FIGURE::M1].size(); ++nth)
        Show(fmt::format("set {}", sets[FIGURE::M1][nth]),
             [&](FigureChar& look) { look.SetSet(sets[look.m_Figure][nth % sets[look.m_Figure].size()]); });
}

using Slot = ACCESSORY_TYPE;

TEST_F(Gallery, OnArmsAndTrunk) {
    // The slots are chosen by ranges, so the order of ACCESSORY_TYPE decides which test shows an
    // item.
    ShowAccessories([](Slot slot) { return slot <= Slot::CHEST_NECK || slot == Slot::WAIST_WAIST; }, 0.8f);
}

TEST_F(Gallery, OnHeadAndLegs) {
    ShowAccessories([](Slot slot) { return slot >= Slot::COUPLE_NICKNAME && slot <= Slot::LEG_THIGH_LEFT; }, 0.8f);
}

TEST_F(Gallery, Around) {
    auto isMeant = [](Slot slot) {
        return (slot >= Slot::PET && slot <= Slot::RARE_2) || slot == Slot::SKIN || slot == Slot::EVENT ||
               (slot >= Slot::EFFECT && slot <= Slot::FACE_AIR) || slot == Slot::SPECIAL;
    };
    ShowAccessories(isMeant, 1);
}

TEST_F(Gallery, Rides) {
    ShowAccessories([](Slot slot) { return slot == Slot::RIDING; }, 1.2f);
    ShowAccessories([](Slot slot) { return slot == Slot::DUALRIDING; }, 2.2f);
}
