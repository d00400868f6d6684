/*
 * Sends a ride offer and a high five to a player in a scripted room and checks the popup and the
 * answers. Proposals arrive as message 368 and answers go out as 367. ProposalRoom enters with two
 * other players and then forgets the traffic of entering, so Heard returns only what the proposals
 * caused.
 */
#include "room/proposals/waiting_room_mini_popup.h"
#include "support/scripted_room.h"

namespace {

// These kinds are the first byte of a message, and NO is the last byte of an answer.
constexpr uint8_t PROPOSAL = 2, PROPOSAL_ANSWER = 3, RIDE_OFFER = 5, RIDE_ANSWER = 6, NO = 2;
constexpr uint32_t HIGH_FIVE = 21;

struct ProposalRoom : ScriptedRoom {
    ProposalRoom() {
        Add({.uid = 102, .name = "Milo", .slot = 1, .accessories = {2033}});
        Add({.uid = 103, .name = "Nora", .slot = 2});
        Enter();
        servers.Game.Forget();
    }
    void OfferRide() { Send(368, BodyWriter().U8(RIDE_OFFER).U32(102)); }
    void Propose() { Send(368, BodyWriter().U8(PROPOSAL).U32(HIGH_FIVE).U32(103)); }
};

}  // namespace

TEST(Proposals, ASecondOneIsRefusedAndTheFirstStays) {
    ProposalRoom room;
    room.OfferRide();
    room.Propose();
    EXPECT_TRUE(room.bench.Shows("would like to give you a ride."));
    room.bench.Look("room/ride_offer");
    room.Touch("No, thanks");
    // The high five is turned down without a touch, so its answer comes first. The ride is
    // answered only by the button.
    EXPECT_THAT(room.Heard(367),
                testing::ElementsAre(BodyWriter().U8(PROPOSAL_ANSWER).U32(HIGH_FIVE).U32(103).U8(NO).Bytes(),
                                     BodyWriter().U8(RIDE_ANSWER).U32(102).U8(NO).Bytes()));
}

TEST(Proposals, OneThatNobodyAnswersGoesWithoutAWord) {
    ProposalRoom room;
    room.Propose();
    // The popup is still there after 29 seconds and gone after 31, and no refusal is sent for the
    // player.
    room.bench.StepSeconds(29);
    EXPECT_TRUE(WaitingRoomMiniPopup::Inst()->isShow());
    room.bench.StepSeconds(2);
    EXPECT_FALSE(room.bench.Shows("Join in"));
    EXPECT_TRUE(room.Heard(367).empty());
}
