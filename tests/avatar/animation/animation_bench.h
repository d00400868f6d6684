/*
 * Gives the tests of motions an avatar to act on and ways to watch it. Actor gathers the parts of
 * one avatar and reads from its animator what is being played, while AnimationBench dresses
 * avatars, adds them to the world and steps frames until a condition holds. Enter settles the
 * world before it returns, so the actor can be examined at once.
 */
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "assets/bundle_data_manager.h"
#include "assets/my_asset_bundle_manager.h"
#include "avatar/animation/char_ani.h"
#include "avatar/animation/faces/facial_ani.h"
#include "avatar/model/char_ctrl.h"
#include "avatar/render/char_rnd.h"
#include "data/catalogue/item_records.h"
#include "data/tables/binary_data_reader.h"
#include "platform/scene/time.h"
#include "platform/stage/animator.h"
#include "support/avatar_bench.h"
#include "support/this_test.h"

// An avatar as the tests of its motions watch it.
struct Actor {
    // The members below are initialised from this one in the order of declaration, so it has to
    // stay first. They are references and must not be used once the avatar is destroyed.
    CharInfo& info;
    CharAni& ani = *info.GetCharAni();
    CharRnd& rnd = *info.GetCharRnd();
    CharCtrl& ctrl = *info.Object().Get<CharCtrl>();

    Animator& Body() const { return *rnd.GetBody()->Get<Animator>(); }
    // The state that it plays, or is blending into.
    std::string State() const { return (Body().IsInTransition() ? Body().NextState() : Body().CurrentState()).name; }
    bool Idles() const { return State().starts_with("Stand"); }
    std::string Clip(const std::string& slot) const { return Body().Controller()->GetClip(slot)->Name(); }
    std::string Face() const { return info.Object().Get<FacialAni>()->NowFacial(); }
    size_t PropCount() const { return rnd.GetEmotionObjectList().size(); }
    bool IsOnItsFeet() const { return rnd.GetBody()->Parent() == &info.Object(); }

    // The states that it is told to play from now on.
    std::shared_ptr<std::vector<std::string>> Listen() const {
        // The callback holds its own share of the list, so the list stays valid for as long as
        // either side needs it.
        auto heard = std::make_shared<std::vector<std::string>>();
        ani.AddAniMehod(ctrl, {ThisTest(), [heard](std::string state) { heard->push_back(state); }});
        return heard;
    }
};

class AnimationBench : public testing::Test, public AvatarBench {
protected:
    // Tolerance in seconds, since a change is noticed at a frame and not between two.
    static constexpr double FEW_FRAMES = 0.04;
    static constexpr const char *WAND = "wand", *WINGS = "paper_wings";  // accessories with motions

    static AccessoryInfo& Accessory(std::string_view partOfFileName) {
        // The first match wins, so the part of the name has to be distinctive.
        for (const auto& [id, item] : BinaryDataReader::dicAccInfos)
            if (item->FileName.find(partOfFileName) != std::string::npos) return *item;
        throw Error(fmt::format("The sample world has no {}", partOfFileName));
    }
    static FigureChar Wearing(std::initializer_list<std::string_view> accessories, FIGURE figure = FIGURE::M1) {
        FigureChar look = UsualLook(figure);
        for (std::string_view name : accessories) look.AddAcc(Accessory(name).ID);
        return look;
    }
    Actor Enter(const FigureChar& look = UsualLook(FIGURE::M1), glm::vec3 place = glm::vec3(0)) {
        Actor actor{Add(look, place)};
        Settle();
        return actor;
    }
    // If the condition does not come true within the limit, the time waited is returned all the
    // same, and the comparison at the caller fails.
    double SecondsUntil(const std::function<bool()>& condition) {
        double start = Time::SinceStart();
        bench.StepUntil(condition, 20);
        return Time::SinceStart() - start;
    }
    void UntilItPlays(const Actor& actor) {
        bench.StepUntil([&] { return actor.ani.IsPlayEmotion; });
        bench.Step(3);
    }
    // Compared before and after a change to find bundles that were not released.
    static size_t BundleCount() { return BundleDataManager::Inst()->BundleCount(); }
};
