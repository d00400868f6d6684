#pragma once
#include "avatar/render/avatar_piece.h"
#include "avatar/render/loading/model_slot.h"

// The things that a motion brings along for as long as it lasts: a guitar, a bench, a swing for two.
class MotionProps : public AvatarPiece {
public:
    using AvatarPiece::AvatarPiece;
    using Addresses = std::vector<AssetUse::Address>;

    // `look` chooses among those of a prop that has several. With a link the first prop carries the avatar.
    void Load(const Addresses& props, const std::vector<std::string>& bones, int look, bool isScrambled,
              const std::string& link);
    void FetchAhead(const Addresses& props, bool isScrambled);  // they stay in memory until the next Remove
    void Remove();

    bool AreThese(const Addresses& props) const;
    std::vector<Ref<SceneObject>> Objects() const;
    int LoadingCount() const;

    // For props that somebody else holds.
    void Hang(SceneObject& model, const std::string& bone);
    void HangCoupleProp(SceneObject& model, const std::string& bone);
    void SitOnCoupleProp(SceneObject& model, const std::string& link);

private:
    struct Prop {
        ModelSlot slot;
        AssetUse::Address address;
        std::string bone, link;
        int look = -1;
    };

    void RemoveShown();
    void Place(Prop& prop);
    void SitOn(SceneObject& model, const std::string& link);

    std::deque<Prop> m_props;
    std::deque<ModelSlot> m_fetched;
};
