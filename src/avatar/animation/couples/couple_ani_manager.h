#pragma once
#include "avatar/animation/animation_records.h"

// The couples' poses. A key names a pose, a side and a body type; its rows say which partners they serve.
class CoupleAniManager {
public:
    using Rows = std::vector<std::shared_ptr<CouplePoseAniInfo>>;

    static bool IsExistCouplePoseAni(const std::string& key, FIGURE partner);
    static Rows GetCouplePoseAniList(const std::string& key, FIGURE partner);
    static Rows GetCouplePoseAniList(const std::string& key);

    static std::string SharedKey(int poseID, FIGURE figure);
    static std::string SideKey(int poseID, FIGURE figure, bool isSender);
    // The key that both sides share if it serves this partner, else that of the side; empty when neither does.
    static std::string ChooseKey(int poseID, FIGURE figure, FIGURE partner, bool isSender);
};
