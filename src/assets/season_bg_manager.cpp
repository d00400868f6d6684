/*
 * Keeps downloaded background pictures as raw pixel files and lays them over built-in textures of
 * the same size. CheckAndSave_SeasonBG writes what the two Load methods and GetSeasonTextColor
 * read later; pixels, weights and colours pass between them through files and settings. The two
 * Background objects hold the loaded textures and count their users, so each counted Load needs
 * its own Unload.
 */
#include "assets/season_bg_manager.h"

#include "app/app_records.h"
#include "app/player_prefs_manager.h"
#include "app/version.h"
#include "assets/asset_bundle_loader.h"
#include "assets/asset_use.h"
#include "assets/mobile_save_load.h"
#include "core/rules/custom_function_texts.h"
#include "data/catalogue/small_item_records.h"
#include "data/tables/binary_data_define.h"
#include "data/tables/binary_data_reader.h"
#include "platform/device/chance.h"
#include "platform/device/culture.h"
#include "platform/device/settings.h"
#include "platform/render/texture.h"
#include "platform/scene/log.h"

static constexpr const char* DEFAULT_BACKGROUND_FILE = "default_background.bytes";

namespace {

// A built-in picture and how many use it with stored pixels.
struct Background {
    const char* builtinPath;
    std::shared_ptr<Texture> texture;
    int refcount = 0;

    std::shared_ptr<Texture> Load(const std::string& file);
    void Unload() {
        // Users of a plain built-in picture aren't counted but may unload too, so the count must
        // not drop below zero.
        if (refcount > 0 && --refcount == 0) texture = nullptr;
    }
    void Forget() {
        refcount = 0;
        texture = nullptr;
    }
};
Background g_login{"BGTexture/login_background"};
Background g_default{"BGTexture/default_background"};

}  // namespace

static std::string LoginBackgroundFile(int index) {
    return fmt::format("login_background{}.bytes", index);
}

void SeasonBGManager::CheckAndSave_SeasonBG() {
    if (IsChecked) return;
    IsChecked = true;
    for (const auto& row : BinaryDataReader::listSeasonTextColor) {
        if (!row->active) continue;
        Settings::SetInt("SeasonTextColor", int(row->textcolor));
        Settings::SetInt("SeasonShodowColor", int(row->shadowcolor));
        break;
    }

    std::shared_ptr<EventUIData> today = CustomFunction::GetEventDayUI(DateTime::Now());
    std::vector<std::string> pictures = today ? today->tex_loading : std::vector<std::string>{"login_background"};
    std::vector<int> weights;
    // A weight that can't be read becomes 0 instead of being left out, so that weight i still
    // belongs to picture i.
    for (const std::string& weight : today ? today->tex_loading_wieght : std::vector<std::string>{"1"})
        weights.push_back(Culture::ParseInt(weight).value_or(0));
    // Old files go first: a picture that then fails to arrive leaves no file, and the built-in one
    // is shown instead of a past event's.
    for (int i = 0; i < BinaryDataDefine::NUM_DAFAULT_TEXTURE; ++i)
        MobileSaveLoad::deletBinaryToFile(LoginBackgroundFile(i));
    PlayerPrefsManager::loginTexWaightList(weights);

    auto login = std::make_shared<AddressList::element_type>(), usual = std::make_shared<AddressList::element_type>();
    for (size_t i = 0; i < pictures.size(); ++i) Store(login, pictures[i], LoginBackgroundFile(int(i)));
    Store(usual, today ? today->tex_default : "default_background", DEFAULT_BACKGROUND_FILE);
    nCheckCount = int(!login->empty()) + 1;
}

// Fetches one picture of a group and keeps its pixels. The last one ends the group, whether it could be had or not.
void SeasonBGManager::Store(const AddressList& group, const std::string& picture, const std::string& file) {
    auto info = std::make_shared<ABInfo>(picture, 1, fmt::format("/{}/(os)/texture/{}", Version::RootPath, picture));
    group->push_back(info);
    // The callback shares ownership of the group, which thus outlives this call. Entries are
    // erased by pointer, so a picture listed twice is waited for twice.
    auto store = [=](const AssetUse::Picture& texture) {
        if (texture) MobileSaveLoad::writeBinaryToFile(file, texture->Read().pixels);
        std::erase(*group, info);
        if (group->empty()) --nCheckCount;
    };
    AssetUse::LoadPicture(info, {AssetBundleLoader::Inst(), store});
}

std::shared_ptr<Texture> SeasonBGManager::LoadLoginBackground() {
    // The order of the test matters: while a texture is held, the flag stays set for a later load.
    if (!g_login.texture && std::exchange(bVersionChanage, false)) return g_login.Load("");
    PlayerPrefsManager::IntList weights = PlayerPrefsManager::loginTexWaightList(std::nullopt);
    return g_login.Load(LoginBackgroundFile(weights ? GetRandomLoadingTex(*weights) : 0));
}

std::shared_ptr<Texture> SeasonBGManager::LoadDefaultBackground() {
    return g_default.Load(DEFAULT_BACKGROUND_FILE);
}

// Only a texture with stored pixels is held and counted. After a fallback to the built-in one
// nothing is kept, so the next call tries the file again.
std::shared_ptr<Texture> Background::Load(const std::string& file) {
    if (texture) {
        ++refcount;
        return texture;
    }
    std::shared_ptr<Texture> builtin;
    try {
        builtin = LoadAsset<Texture>(builtinPath);
    } catch (const std::runtime_error& error) {
        Log::Warning("{}", error.what());  // the screen stays without a background
        return nullptr;
    }
    Image image;
    try {
        if (!file.empty())
            image.pixels = MobileSaveLoad::readBinaryFromFile<std::vector<uint8_t>>(file).value_or(image.pixels);
    } catch (const Nrbf::Error& error) {
        Log::Warning("The stored background {} is damaged: {}", file, error.what());
    }
    image.width = builtin->Width();
    image.height = builtin->Height();
    // The pixels come without width or height, so their number is the only check: 1024 x 512 needs
    // 2097152 bytes. Missing or damaged pixels fail it too and leave the built-in picture
    // untouched.
    if (image.pixels.size() != size_t(image.width) * size_t(image.height) * 4) return builtin;
    builtin->Update(image);
    texture = builtin;
    refcount = 1;
    return texture;
}

void SeasonBGManager::UnloadLoginBackground() {
    g_login.Unload();
}
void SeasonBGManager::UnloadDefaultBackground() {
    g_default.Unload();
}
void SeasonBGManager::UnloadImage() {
    g_login.Forget();
    g_default.Forget();
}

void SeasonBGManager::Reset() {
    UnloadImage();
    IsChecked = bVersionChanage = false;
    nCheckCount = 0;
}

std::array<Color, 2> SeasonBGManager::GetSeasonTextColor() {
    // Both colours are saved together, so one key speaks for both.
    if (!Settings::Has("SeasonTextColor")) return {Color{0, 0, 0, 1}, Color{1, 1, 1, 1}};
    return {Color::Hex(uint32_t(Settings::GetInt("SeasonTextColor"))),
            Color::Hex(uint32_t(Settings::GetInt("SeasonShodowColor")))};
}

int SeasonBGManager::GetRandomLoadingTex(const std::vector<int>& weights) {
    return IndexAt(weights, Chance::Cosmetic().Value());
}

// Adds up shares until they reach the place: weights 1 and 3 give 0.25 and 1, so 0.25 yields index
// 0 and 0.3 yields index 1.
int SeasonBGManager::IndexAt(const std::vector<int>& weights, float place) {
    int sum = 0;
    for (int weight : weights) sum += weight;
    float reached = 0;
    for (size_t i = 0; i < weights.size(); ++i) {
        reached += float(weights[i]) / float(sum);
        if (reached >= place) return int(i);
    }
    // Reached when rounding keeps the sum just below the place, or when all weights are 0 and the
    // shares are NaN.
    return int(weights.size()) - 1;
}
