/*
 * Checks how the sound delay is chosen, limited and reported. SyncManager settles it on starting,
 * from the saved setting or else from the usual delay of the device. The tests read it back as the
 * stored number and as seconds, then decode the messages that a local game server received.
 */
#include "core/sound/sync_manager.h"

#include "core/tables/net_component_data_collector.h"
#include "data/tables/binary_data_reader.h"
#include "net/client_fixture.h"
#include "platform/device/device.h"
#include "platform/device/settings.h"
#include "server/world/game_world.h"

class SyncManagerTest : public ClientTest {
protected:
    ~SyncManagerTest() override {
        Settings::Reload();
        BinaryDataReader::dicDeviceLatency.clear();
    }
    static void Start() { Scene::Create("SyncManager").Add<SyncManager>(); }
};

TEST_F(SyncManagerTest, ADeviceHasItsUsualDelayUntilThePlayerChoosesOne) {
    Start();
    EXPECT_EQ(SyncManager::GetTime(), 10);
    // The usual delay is stored at the first start, which is why the 25 entered below changes
    // DefaultDelay but not GetTime.
    EXPECT_EQ(Settings::GetInt("DeviceSoundDelay"), 10);
    EXPECT_FLOAT_EQ(SyncManager::SoundDelay(), 0.1f);

    BinaryDataReader::dicDeviceLatency[Device::Model()][Device::SystemDescription()] = 25;
    Start();
    EXPECT_EQ(SyncManager::DefaultDelay(), 25);
    EXPECT_EQ(SyncManager::GetTime(), 10);

    Settings::SetInt("DeviceSoundDelay", -45);
    Start();
    // The unit is a hundredth of a second and -30 the lowest value, so -45 becomes -0.3 s.
    EXPECT_FLOAT_EQ(SyncManager::SoundDelay(), -0.3f);
}

TEST_F(SyncManagerTest, NotesLagFarBehindOnlyAgainstARecordedPlay) {
    Settings::SetInt("DeviceSoundDelay", 250);
    Start();
    EXPECT_EQ(SyncManager::GetTime(), 200);
    // 250 is cut to 200 when stored, but an ordinary game uses no more than 30 of it.
    EXPECT_FLOAT_EQ(SyncManager::SoundDelay(), 0.3f);
    Settings::SetInt("ShadowPlayer", 1);
    EXPECT_FLOAT_EQ(SyncManager::SoundDelay(), 2);
}

TEST_F(SyncManagerTest, TheServerHearsOfTheChoice) {
    GameWorld world;
    world.Game.On(396, [](ServerSession&, BodyReader) {});  // nobody has logged in
    const GameServerInfo server = world.Servers.at(0);
    ASSERT_TRUE(Connect(server.address, server.port));
    SyncManager::SetTime(-7);
    NetComponent_DataCollector::OfPlayer()->SendSelectedGender(false);
    NetComponent_DataCollector::OfPlayer()->SendGetLuckyCoin();
    ASSERT_TRUE(PumpUntil([&] { return world.Game.Received(396).size() == 3; }));

    std::vector<std::vector<uint8_t>> reports = world.Game.Received(396);
    BodyReader device(reports[0]);
    // Eight bytes come first, then a byte for the kind of report: 1 for the device, 2 for the
    // gender. The last report is those nine bytes alone.
    device.U64();
    EXPECT_EQ(device.U8(), 1);
    EXPECT_EQ(device.Text(200), (Device::Model() + ";" + Device::SystemDescription()));
    EXPECT_EQ(device.I32(), -7);
    EXPECT_EQ(device.Left(), 0u);
    BodyReader gender(reports[1]);
    gender.U64();
    EXPECT_EQ(gender.U8(), 2);
    EXPECT_EQ(gender.I32(), 2);
    EXPECT_EQ(reports[2].size(), 9u);
}
