#pragma once
#include "avatar/model/figure_char.h"

class CharInfo;
enum class AnimationOrder : int;
struct ABInfo;
struct EmotionInfo;
struct PlayData;
struct UserInfo;

// Looks as text, compared, repaired, and put on avatars.
namespace CustomFunction {

// As the server writes them: figure item, hair, face, tunic, pants, shoes, set, and the accessories after their number,
// each with a comma between. What can't be read ends the look there.
FigureChar GetFigure(const std::string& text);
// The same with inventory slots ("101|3"), as saved looks are. None when it names anything that the catalogue lacks.
std::shared_ptr<FigureChar> CostumeConverter(const std::string& text, FigureChar_Slot& slot);
std::string CostumeConverter(const FigureChar& look, const FigureChar_Slot* slot);
FigureChar CopyFigureChar(const FigureChar& look);  // without what rare and premium accessories bring
std::string GetCurrentCostume();                    // of the local player, for reports
std::shared_ptr<UserInfo> PlayDataToUserInfo(const PlayData& record);  // who danced it, in the look of then

// What goes with a body type.
GENDER GetGender(FIGURE figure);
bool IsKid(FIGURE figure);
std::string GetFigureFormString(FIGURE figure);
float GetDefaultHeadHeight(FIGURE figure);
// The places of two avatars in an animation for both; kids take those of their own beside an adult.
void GetOnlinkIndex(FIGURE master, FIGURE slave, int& masterIndex, int& slaveIndex);

void CheckErrorFigure(FigureChar& look);  // what doesn't fit the body type gives way to its default
bool CheckEqual(const FigureChar& first, const FigureChar& second);
// What has to be downloaded before the look can be shown.
std::vector<std::shared_ptr<ABInfo>> CheckDownloadedAsset(const FigureChar& look);
int GetLoadingItemCount(const UserInfo& user);   // how many things are loaded to show the user
bool isSpecialAccRndering(ACCESSORY_TYPE type);  // drawn in this scene

// Dresses an avatar. While something is missing, it wears what its body type wears meanwhile, and carries a box.
void InputChar(CharInfo& avatar, FigureChar look, bool isRare);
void InputCharInfo(CharInfo& avatar, const FigureChar& look, bool isRare);
void InputCharInfo(CharInfo& avatar, const UserInfo& user, bool isNametag, bool isRare);

// Emotes and animations.
bool IsDiffEmotionList(const std::vector<std::string>& newNames,
                       const std::vector<std::shared_ptr<EmotionInfo>>& oldEmotions);
bool isLoopPlayFacial(const std::string& emotionName);
bool IsAnimationAlchemy(AnimationOrder order);
std::string GetTableName(const std::string& animationName);

}  // namespace CustomFunction
