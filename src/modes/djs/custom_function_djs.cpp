/*
 * Builds the user that stands for a DJ in the room from its table entry.
 */
#include "modes/djs/custom_function_djs.h"

#include "avatar/model/user_info.h"
#include "data/tables/binary_data_reader.h"
#include "social/social_records.h"

std::shared_ptr<UserInfo> CustomFunction::GetNPCInfo(int djID, int) {
    auto dj = BinaryDataReader::GetDJInfo(djID);
    auto user = std::make_shared<UserInfo>();
    // DJ 3 gets slot 13. The same offset is FIRST_DJ_SLOT in the channel, and the two must agree,
    // or scores would miss their dancer.
    user->m_SlotNum = djID + 10;    // after the players' own
    // GetSlot undoes this complement when it searches for a DJ.
    user->m_UID = ~uint32_t(djID);  // no player has such a number
    // A DJ without a costume keeps the body of a fresh UserInfo.
    if (const FigureChar* costume = dj->Costume.get()) {
        user->SetBody(*costume);
        for (int id : costume->GetAll_AccID()) user->AccesoryID(id);
    }
    user->Level = 0;
    user->m_nickName = dj->DJ_Name;
    user->SpeechBalloonID = user->EventBalloonID = dj->BalloonID;
    user->Gender = dj->Gender();
    user->m_Team = TEAM::TEAM_B;
    user->m_isNPC = true;
    return user;
}
