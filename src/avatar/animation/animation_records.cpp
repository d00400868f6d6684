/*
 * Lists the fields of the animation records for STORED, each with its base record or void, and
 * fills DanceInfo from the two ways in which a dance's type is given. Numbered types go through a
 * small table, and the overload with a BPM builds on the one without. Named types try a table of
 * aliases, then the enum's own names, then a plain number. Each overload writes only the fields it
 * has values for, so the rest keep what they held.
 */
#include "avatar/animation/animation_records.h"

#include "data/tables/nrbf.h"
#include "platform/device/culture.h"

STORED(AniInfo_Base, void, ABInfo, AnimatorString, PlayTime, Frequency, Figure, IsLoop)
STORED(CharacterAniInfo, AniInfo_Base, AniType, ABInfoMaster, ABInfoSlave, ABInfoMaster_Kid, ABInfoSlave_Kid, Multi,
       Obj_InfoList, Add_BipList)
STORED(EmotionAniInfo, AniInfo_Base, ID, EmotionType, Obj_InfoList, Add_BipList)
STORED(CouplePoseAniInfo, AniInfo_Base, ServerSendSN, AniType, TargetFigure, Obj_InfoList, Add_BipList, onLink)
STORED(FacialAnimation, void, FacialType, Time)
STORED(DanceInfo, void, m_SN, m_Type, m_StandardBPM, m_DanceName, m_ABInfo, m_ABInfo2, m_Gender, m_Figure)

void DanceInfo::SetInfo(int sn, int id, std::string name, std::shared_ptr<ABInfo> clip) {
    // Sheet numbers are not enum values: 601 becomes SUCCESS1, whose value is 1. A number missing
    // from this table leaves m_Type as it was, which is READY in a new record.
    static constexpr std::pair<int, DANCETYPE> types[] = {
        {0, DANCETYPE::READY},    {201, DANCETYPE::FAIL1},    {202, DANCETYPE::FAIL2},   {501, DANCETYPE::DANCE1},
        {511, DANCETYPE::DANCE2}, {601, DANCETYPE::SUCCESS1}, {611, DANCETYPE::SUCCESS2}};
    for (const auto& [number, type] : types)
        if (number == id) m_Type = type;
    m_SN = sn;
    m_DanceName = std::move(name);
    m_ABInfo = std::move(clip);
}

void DanceInfo::SetInfo(int sn, int id, int standardBPM, std::string name, std::shared_ptr<ABInfo> clip) {
    // Both name and clip are moved on here, so neither may be read afterwards.
    SetInfo(sn, id, std::move(name), std::move(clip));
    m_StandardBPM = standardBPM;
}

void DanceInfo::SetInfo(std::string_view type, FIGURE figure, std::shared_ptr<ABInfo> left,
                        std::shared_ptr<ABInfo> right) {
    using enum DANCETYPE;
    static constexpr std::pair<std::string_view, DANCETYPE> names[] = {
        {"Provoke", PROVOKE},
        {"Win", WIN},
        {"Lose", LOSE},
        {"CoupleWin", COUPLEWIN},
        {"Bomb_Idle", BOMB_IDLE},
        {"Bomb", BOMB},
        {"Opening", OPENING},
        {"Ending", ENDING},
        {"Propose", MEETING_PROPOSE},
        {"Reaction_Success", MEETING_REACTION_SUCCESS},
        {"Reaction_Fail", MEETING_REACTION_FAIL},
        {"CoupleSuccess_Male", MEETING_COUPLE_SUCCESS_Male},
        {"CoupleSuccess_Female", MEETING_COUPLE_SUCCESS_Female},
        {"CoupleFail", MEETING_COUPLE_FAIL},
        {"Idle1", MEETING_VOTEIDLE1},
        {"Idle2", MEETING_VOTEIDLE2},
        {"Zombie_Ready", ZOMBIE_READY},
        {"Zombie_Dance", ZOMBIE_DANCE}};
    // The match is exact, including case: "Win" gives WIN. A name outside the table, such as
    // "Frozen_Fail", is looked up among the enumerators themselves.
    auto known = std::ranges::find(names, type, &std::pair<std::string_view, DANCETYPE>::first);
    std::optional<DANCETYPE> found = known != std::end(names) ? known->second : EnumFromName<DANCETYPE>(type);
    if (!found) {
        // Digits are taken as the enum value, not as a sheet number of the other overloads: "35"
        // gives Figure_First.
        std::optional<int> number = Culture::ParseInt(type);
        // Thrown before the first assignment to a member, so a failed call leaves the record
        // unchanged.
        if (!number) throw std::invalid_argument(fmt::format("'{}' is no kind of dance", type));
        found = DANCETYPE(*number);
    }
    m_Type = *found;
    m_Figure = figure;
    m_ABInfo = std::move(left);
    m_ABInfo2 = std::move(right);
}
