#pragma once
#include "core/texts/text_format.h"
#include "platform/scene/component.h"

class Filtering;
enum class TextEnum : int;

// The texts that players read, by the id of the text table: a TextEnum member, or a number such as a server's result
// plus 10000. Ids that the table lacks show as such on the screen.
//   TextManager::GetText(TextEnum::Fam_CreatePopup, name, price);
class TextManager : public Component {
    COMPONENT(TextManager)
public:
    static Ref<TextManager> Inst();  // made at its first use, which comes after the tables are loaded
    void OnCreate() override;

    template <class... Args>
    static std::string GetText(TextEnum key, const Args&... arguments) {
        return GetText(int(key), arguments...);
    }
    static std::string GetText(int key) { return GetText(key, {}); }
    template <class... Args>
    requires(sizeof...(Args) > 0 && (std::is_constructible_v<TextArgument, Args> && ...)) static std::string
        GetText(int key, const Args&... arguments) {
        std::array<TextArgument, sizeof...(Args)> list{arguments...};
        return GetText(key, std::span<const TextArgument>(list));
    }
    // Without arguments the text is left as it is.
    static std::string GetText(int key, std::span<const TextArgument> arguments);
    // For texts that hold a number which changes without a new build. The least number for one that doesn't.
    static int GetNumber(int type);
    static int GetNumber(TextEnum type) { return GetNumber(int(type)); }

    // What a player wrote, without the brackets that would open colours and links.
    static std::string CheckSpecialCharacter(std::string_view text);
    // Whether it holds a word that is forbidden in names, or anywhere.
    static bool CheckCreate(std::string_view name);
    static bool CheckFiltering(std::string_view text);

private:
    static Ref<TextManager> m_instance;
    Ref<Filtering> m_Filterng;
};
