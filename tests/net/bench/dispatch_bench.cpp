/*
 * Measures what it costs to take messages in: first the cutting and deciphering by a NetClient
 * alone, then a whole NetworkManager frame on a live link. Both runs hand each message to two
 * BenchListeners, which read it through and count it. A wrong count marks the run as failed, so
 * that lost messages can't pass for speed.
 */
#include <benchmark/benchmark.h>

#include "events/event_hub.h"
#include "net/link/network_manager.h"
#include "platform/scene/frame_loop.h"
#include "platform/scene/scene.h"
#include "server/world/game_world.h"
#include "support/one_clock.h"
#include "support/temp_folder.h"

namespace {

constexpr PacketType kType = PacketType::SC_NOTIFY_TEAM;
constexpr int kMessages = 100;

// Reads 50 four-byte numbers, the 200 bytes of a message, so that reading is part of the cost. The
// 64-bit sum has room for them.
struct BenchListener : Entity {
    PacketListener packets;
    int64_t sum = 0;
    int count = 0;

    BenchListener() { packets.AddPacketProc(kType, this, &BenchListener::Hear); }
    void Hear(Packet& packet) {
        for (int i = 0; i < 50; ++i) sum += packet.ReadAsInt32();
        ++count;
    }
};

// Cutting, deciphering and handing on alone.
void DispatchMessages(benchmark::State& state) {
    Engine::Clear();
    BenchListener first, second;
    std::vector<uint8_t> stream;
    for (int i = 0; i < kMessages; ++i) {
        BodyWriter frame;
        // The bytes are no real cipher text, so only counts are checked, not sums. A pad takes up
        // to 7 bytes, and 207 leave at least the 200 that Hear reads.
        frame.U16(207).U16(uint16_t(kType)).Raw(std::vector<uint8_t>(207, uint8_t(i)));
        stream.insert(stream.end(), frame.Bytes().begin(), frame.Bytes().end());
    }
    NetClient client;
    for (auto _ : state) {
        client.Receive(stream);
        for (; !client.RecvQueue.empty(); client.RecvQueue.pop_front()) {
            first.packets.ProcessPacket(client.RecvQueue.front());
            second.packets.ProcessPacket(client.RecvQueue.front());
        }
    }
    if (first.count != second.count || first.count != kMessages * state.iterations())
        state.SkipWithError("messages are lost");
}
BENCHMARK(DispatchMessages)->Unit(benchmark::kMicrosecond);

// What one frame takes in: 100 messages of 200 bytes, read from the socket, cut, deciphered and handed to two
// listeners.
void ReceiveMessages(benchmark::State& state) {
    TempFolder folder;
    GameWorld world;
    Engine::Clear();
    Scene::Create("EventHub").Add<EventHub>();
    NetworkManager& manager = Scene::Create("NetworkManager").Add<NetworkManager>();
    manager.SetIPAdress(world.MasterAddress(), 11001);
    manager.Connect();
    while (!manager.IsConnected() || world.Master.SessionCount() == 0) Engine::Step();

    BenchListener first, second;
    std::vector<uint8_t> body(200, 1);
    for (auto _ : state) {
        first.count = 0;
        for (int i = 0; i < kMessages; ++i) world.Master.SendAll(uint16_t(kType), body);
        OneClock::Settle();
        // Only the frame is timed; sending and settling come before the start.
        auto start = std::chrono::steady_clock::now();
        manager.OnFrame();
        state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
        if (first.count != kMessages) state.SkipWithError("messages are lost");
    }
    Engine::Clear();
}
BENCHMARK(ReceiveMessages)->UseManualTime()->Iterations(100)->Unit(benchmark::kMicrosecond);

}  // namespace
