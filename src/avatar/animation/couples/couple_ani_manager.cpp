/*
 * Looks up the rows of couple poses by a key made of pose, side and figure, and keeps those that
 * suit the partner.
 */
#include "avatar/animation/couples/couple_ani_manager.h"

#include "core/rules/custom_function_looks.h"
#include "data/tables/binary_data_reader.h"

bool CoupleAniManager::IsExistCouplePoseAni(const std::string& key, FIGURE partner) {
    return !GetCouplePoseAniList(key, partner).empty();
}

CoupleAniManager::Rows CoupleAniManager::GetCouplePoseAniList(const std::string& key, FIGURE partner) {
    // A target of NONE suits every partner. A row without targets suits nobody, because none_of
    // holds for an empty list.
    auto serves = [partner](FIGURE target) { return target == partner || target == FIGURE::NONE; };
    Rows rows = GetCouplePoseAniList(key);
    std::erase_if(rows, [&](const auto& row) { return std::ranges::none_of(row->TargetFigure, serves); });
    return rows;
}

CoupleAniManager::Rows CoupleAniManager::GetCouplePoseAniList(const std::string& key) {
    return BinaryDataReader::dicCoupleposeList.get(key);
}

std::string CoupleAniManager::SharedKey(int poseID, FIGURE figure) {
    return fmt::format("{}_ST_{}", poseID, CustomFunction::GetFigureFormString(figure));
}

std::string CoupleAniManager::SideKey(int poseID, FIGURE figure, bool isSender) {
    return fmt::format("{}_{}_{}", poseID, isSender ? "S" : "T", CustomFunction::GetFigureFormString(figure));
}

std::string CoupleAniManager::ChooseKey(int poseID, FIGURE figure, FIGURE partner, bool isSender) {
    // The key for both sides goes first. For pose 12 a sender tries "12_ST_" and then "12_S_",
    // each followed by the figure's form; an empty result means that neither has a row for this
    // partner.
    for (const std::string& key : {SharedKey(poseID, figure), SideKey(poseID, figure, isSender)})
        if (IsExistCouplePoseAni(key, partner)) return key;
    return {};
}
