#pragma once
#include "avatar/animation/animation_records.h"

// One emote, as a request has chosen it for one avatar.
struct Emote {
    // The pet's half of a duet, which also sets the length.
    struct PetPart {
        int emotionID = 0;
        float seconds = 0;
    };

    std::string name;                   // of its face list too
    std::shared_ptr<AniInfo_Base> row;  // none: the figure has no such motion
    int emotionID = -1;                 // told to the items, for special and couples' emotes

    std::vector<std::shared_ptr<ABInfo>> props;
    std::vector<std::string> propBones;
    int objType = -1;
    bool isObjectEncryption = true;
    std::string onLink;         // the node of a couple's object that carries this avatar
    std::vector<uint32_t> ids;  // of a couple
    std::optional<PetPart> pet;

    float blendingTime = 0.95f;  // the share of its play time after which it ends
    bool isRebind = true;
    bool isLoop = false;
    bool isFacialAniLoop = false;
    bool isRetain = false;
    bool showsWaiting = false;  // during a download
    bool holdsTouch = false;    // the local player's, until it ends
    bool setsEndPos = false;    // the avatar stays where the motion has taken its body
    bool isGroup = false;
    bool isCouple = false;

    // Takes the motion and the props of an emote's or a pose's row.
    template <class Row>
    void SetRow(const std::shared_ptr<Row>& chosen) {
        row = chosen;
        if (!chosen) return;
        props = chosen->Obj_InfoList;
        propBones = chosen->Add_BipList;
        propBones.resize(props.size());
    }
};
