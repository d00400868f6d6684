/*
 * Checks that StageLoader shows the model asked for last and keeps no other bundle loaded. The
 * fixture packs small templates into bundles and lists them as game stages or waiting rooms; the
 * tests then ask the loader for several in a row, stop it or let the download fail. The two kinds
 * change differently: a stage is removed as soon as another is asked for, while a room stays until
 * its successor has arrived. Stages go by their ID, rooms by the item they belong to.
 */
#include "core/stage/stage_loader.h"

#include "assets/content_fixture.h"
#include "data/tables/binary_data_reader.h"
#include "platform/bundle/bundle.h"
#include "platform/template/templates.h"
#include "play/stage_records.h"
#include "room/room_records.h"

using Reader = BinaryDataReader;
using testing::SizeIs;

class StageLoaderTest : public ContentFixture {
protected:
    StageLoaderTest() { Templates::AddFolder(Files::BuiltinFolder()); }
    ~StageLoaderTest() override {
        // Scene objects go before the templates they were made from, and the static tables are
        // emptied for the next test.
        Engine::Clear();
        Templates::Clear();
        Reader::dicStageinfoTable.clear();
        Reader::dicWaitingRoomInfo.clear();
        Reader::dicVIPWaitingroomTable.clear();
    }

    std::shared_ptr<ABInfo> AddModel(const std::string& name) {
        auto address = std::make_shared<ABInfo>(name, 1, "/QuaveraM/(os)/stage/" + name);
        BundleWriter bundle(name + ".abpack");
        // The template stands 5 units off so that a test can tell that the loader moves it to the
        // origin. Its child called Dummy matters for VIP rooms.
        bundle.Add("template", name,
                   fmt::format(R"({{"name": "{}", "position": [5, 0, 0], "children": [{{"name": "Dummy"}}]}})", name));
        m_writer.AddAsset(address->Path, bundle.Finish(), 1, Need::OnDemand);
        return address;
    }
    void AddStage(int id, StageType type) {
        auto stage = std::make_shared<STAGEINFO>();
        stage->ID = id;
        stage->ABInfo = AddModel(fmt::format("stage{}", id));
        stage->StageType = type;
        Reader::dicStageinfoTable[id] = stage;
    }
    void AddRoom(int id, uint32_t item, bool isActive = true) {
        auto room = std::make_shared<WR_INFO>();
        room->ID = id;
        room->ABInfo = AddModel(fmt::format("room{}", item));
        // Item 0 marks the default room. ID and item are kept apart on purpose, so that mixing
        // them up shows.
        room->IsDefault = item == 0;
        room->ItemID = item;
        room->IsActive = isActive;
        Reader::dicWaitingRoomInfo[id] = room;
    }
    // Whether it shows the model, and nothing else is loaded.
    static testing::AssertionResult Shows(const std::string& path) {
        Ref<StageLoader> loader = StageLoader::Inst();
        // One frame passes first, so that what was just dropped is gone before the bundles are
        // counted.
        Engine::Step();
        auto bundles = Bundle::All();
        if (!loader->m_isDone || !loader->m_Obj) return testing::AssertionFailure() << "nothing is there";
        if (bundles.size() != 1) return testing::AssertionFailure() << bundles.size() << " bundles are loaded";
        if (bundles[0]->Name() != path + ".abpack")
            return testing::AssertionFailure() << "it shows " << bundles[0]->Name();
        return testing::AssertionSuccess();
    }
    void Wait() {
        Run([] { return StageLoader::Inst()->m_isDone; });
    }
};

TEST_F(StageLoaderTest, ShowsTheStageThatWasAskedForLast) {
    AddStage(1, StageType::NORMAL);  // stands for a random one
    AddStage(2, StageType::ZOMBIE);
    AddStage(3, StageType::NORMAL);
    StartGame();
    Ref<StageLoader> loader = StageLoader::Inst();
    loader->LoadStage(2);
    // 0 asks for a random normal stage. Stage 2 is of another type and stage 1 only stands for the
    // random choice, which leaves 3.
    loader->LoadStage(0);
    EXPECT_FALSE(loader->m_isDone);
    Wait();
    EXPECT_TRUE(Shows("stage3"));
    EXPECT_EQ(loader->CurrentStageInfo->ID, 3);
    EXPECT_EQ(loader->m_Obj->Name(), "GameStage");
    EXPECT_EQ(loader->m_Obj->LocalPosition(), glm::vec3(0));
    // A game stage gives -1 here; only a waiting room gives its number.
    EXPECT_EQ(loader->GetCurrentStage(), -1);

    loader->LoadStage(2);
    EXPECT_FALSE(loader->m_Obj);
    loader->DestroyStage();
    // Stage 2 was still on its way when it was destroyed. These frames give it time to arrive, and
    // it must not appear.
    for (int i = 0; i < 100; ++i) Engine::Step();
    EXPECT_FALSE(loader->m_isDone || Scene::Find("GameStage"));
    EXPECT_THAT(Bundle::All(), SizeIs(0));

    // Positions count from 0, so ID 3 is at 2. An unknown ID gives 1, and a type without a stage
    // gives ID 0.
    EXPECT_EQ(loader->GetStageIndex(3), 2);
    EXPECT_EQ(loader->GetStageIndex(99), 1);
    EXPECT_EQ(loader->GetStageID(StageType::ZOMBIE), 2);
    EXPECT_EQ(loader->GetStageID(StageType::POOL), 0);
    EXPECT_FALSE(loader->isSelectStage(2));
}

TEST_F(StageLoaderTest, ARoomStaysUntilTheNextOneIsThere) {
    AddRoom(1, 7);
    AddRoom(2, 5);
    AddRoom(3, 0);
    AddRoom(4, 9, false);
    StartGame();
    Ref<StageLoader> loader = StageLoader::Inst();
    // The inactive room is left out. The others stand by item, 0, 5 and 7, though their IDs run
    // the other way.
    ASSERT_EQ(loader->WaitingRoomCount(), 3);
    EXPECT_EQ(loader->WaitingRoomAt(0), 0u);
    EXPECT_EQ(loader->WaitingRoomAt(2), 7u);
    EXPECT_EQ(loader->GetWaitingRoomID(9), 0u);

    loader->LoadWaitingroom(0);
    Wait();
    EXPECT_TRUE(Shows("room0"));
    // The room's own Dummy has no children, so these six belong to the loader.
    EXPECT_EQ(loader->m_Dummy->ChildCount(), 6u);
    Ref<SceneObject> first = loader->m_Obj;

    loader->LoadWaitingroom(0);
    EXPECT_TRUE(loader->m_isDone);  // nobody waits for a room that is there
    loader->LoadWaitingroom(5);
    loader->LoadWaitingroom(7);
    // Of three requests in a row only the last counts, and asking for room 7 again while it loads
    // must not fetch it twice.
    loader->LoadWaitingroom(7);
    EXPECT_FALSE(loader->m_isDone);
    EXPECT_TRUE(first);
    Wait();
    EXPECT_TRUE(Shows("room7"));
    // The reference turns false once its object is destroyed, which happens only now that room 7
    // is there.
    EXPECT_FALSE(first);
    EXPECT_EQ(loader->GetCurrentStage(), 7);
    EXPECT_TRUE(loader->isLoad());
    EXPECT_EQ(Requests("room7.abpack"), 1);
    EXPECT_EQ(loader->GetNowWaitroomInfo()->ID, 1);

    loader->LoadWaitingroom(5);
    loader->LoadWaitingroom(7);  // on second thoughts
    // Needs no wait: room 7 never left, so asking for it again just gives up room 5.
    EXPECT_TRUE(Shows("room7"));

    // Back from a game to the same room.
    AddStage(3, StageType::NORMAL);
    // Takes the room away too, so the loader must not take the next request for one that is
    // already met.
    loader->DestroyStage();
    loader->LoadWaitingroom(7);
    Wait();
    EXPECT_TRUE(Shows("room7"));
}

TEST_F(StageLoaderTest, AVipRoomBringsThePlacesOfItsAvatars) {
    AddRoom(1, 0);
    AddRoom(2, 7);
    // The row for item 7 is what makes room 7 a VIP room.
    Reader::dicVIPWaitingroomTable[7] = std::make_shared<VIPWaitingroom>();
    StartGame();
    Ref<StageLoader> loader = StageLoader::Inst();
    loader->LoadWaitingroom(7);
    EXPECT_EQ(loader->m_Dummy->ChildCount(), 6u);
    Wait();
    Engine::Step();
    // Now it is the Dummy from the template, which is empty. The loader's six places served until
    // the model arrived.
    EXPECT_EQ(loader->m_Dummy->ChildCount(), 0u);
    EXPECT_EQ(Scene::Find("Dummy"), loader->m_Dummy.Get());
    // In the template it was a child of the room; the loader has taken it out.
    EXPECT_FALSE(loader->m_Dummy->Parent());
}

TEST_F(StageLoaderTest, ARoomThatCantBeHadCanBeAskedForAgain) {
    AddRoom(1, 0);
    AddRoom(2, 7);
    StartGame();
    Ref<StageLoader> loader = StageLoader::Inst();
    loader->LoadWaitingroom(0);
    Wait();
    // Both servers have to refuse, or the other could still deliver the room.
    for (FileServer* server : {&m_server, &m_mirror}) server->Misbehave("room7", {.status = 404});
    loader->LoadWaitingroom(7);
    // Waits on isLoad, because m_isDone stays false after a failure and would never end the wait.
    Run([&] { return loader->isLoad(); });
    EXPECT_FALSE(loader->m_isDone);
    // The number falls back to the room still shown. Had it stayed at 7, the next request could
    // pass for a repeated one.
    EXPECT_EQ(loader->GetCurrentStage(), 0);
    for (FileServer* server : {&m_server, &m_mirror}) server->Behave();
    loader->LoadWaitingroom(7);
    Wait();
    EXPECT_TRUE(Shows("room7"));
}
