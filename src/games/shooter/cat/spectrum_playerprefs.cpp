/*
 * Keeps the cats as single entries in the device's settings, one for each field and cat number.
 * AddCat appends behind the last cat and RemoveCat closes the gap by copying, so the numbers run
 * from 1 to the count. Both carry the selection along, in Define::selectedCatIndex and in the
 * settings. The plain setters write under whatever number they are given, so the order rests on
 * these two.
 */
#include "games/shooter/cat/spectrum_playerprefs.h"

#include "games/shooter/kit/spectrum_define.h"
#include "platform/device/chance.h"
#include "platform/device/date_time.h"
#include "platform/device/settings.h"

using Store = Spectrum_Playerprefs;
using Define = Spectrum_Define;

// Key("CatLevel", 3) gives "Spectrum_CatLevel3". Saved cats are found by these texts, so a change
// here loses them.
static std::string Key(const char* field, int index) {
    return fmt::format("Spectrum_{}{}", field, index);
}
// Item 2 of cat 3 is under "Spectrum_Cat3Bullet2Level".
static std::string ItemKey(int index, int bulletType) {
    return fmt::format("Spectrum_Cat{}Bullet{}Level", index, bulletType);
}

void Store::SetRegist() {
    Settings::SetInt("Spectrum_CatRegist", 1);
}
bool Store::GetRegist() {
    return Settings::GetInt("Spectrum_CatRegist") == 1;
}
void Store::SetCatCount(int count) {
    Settings::SetInt("Spectrum_CatCount", count);
}
int Store::GetCatCount() {
    return Settings::GetInt("Spectrum_CatCount");
}
void Store::SetLastSelectedCatIndex(int index) {
    Settings::SetInt("Spectrum_LastSelect", index);
}
int Store::GetLastSelectedCatIndex() {
    return Settings::GetInt("Spectrum_LastSelect");
}

void Store::SetCatType(int index, int type) {
    Settings::SetInt(Key("CatType", index), type);
}
int Store::GetCatType(int index) {
    return Settings::GetInt(Key("CatType", index));
}
void Store::SetCatName(int index, const std::string& name) {
    Settings::SetString(Key("CatName", index), name);
}
std::string Store::GetCatName(int index) {
    return Settings::GetString(Key("CatName", index));
}
void Store::SetCatCreateDate(int index) {
    SetCatCreateDate(index, DateTime::Now().ToString("yyyy.MM.dd"));
}
void Store::SetCatCreateDate(int index, const std::string& date) {
    Settings::SetString(Key("CatCreateDate", index), date);
}
std::string Store::GetCatCreateDate(int index) {
    return Settings::GetString(Key("CatCreateDate", index));
}
void Store::SetCatLevel(int index, int level) {
    Settings::SetInt(Key("CatLevel", index), level);
}
int Store::GetCatLevel(int index) {
    return Settings::GetInt(Key("CatLevel", index));
}
void Store::SetCatExp(int index, int exp) {
    Settings::SetInt(Key("CatExp", index), exp);
}
int Store::GetCatExp(int index) {
    return Settings::GetInt(Key("CatExp", index));
}
void Store::SetCatHP(int index, int hp) {
    Settings::SetInt(Key("CatHP", index), hp);
}
int Store::GetCatHP(int index) {
    return Settings::GetInt(Key("CatHP", index));
}
void Store::SetCatBullet(int index, int value) {
    Settings::SetInt(Key("CatBullet", index), value);
}
int Store::GetCatBullet(int index) {
    return Settings::GetInt(Key("CatBullet", index));
}
void Store::SetCatBulletLevel(int index, int bulletType, int level) {
    Settings::SetInt(ItemKey(index, bulletType), level);
}
int Store::GetCatBulletLevel(int index, int bulletType) {
    return Settings::GetInt(ItemKey(index, bulletType));
}
void Store::SetCatDead(int index, bool isDead) {
    Settings::SetInt(Key("CatDead", index), isDead);
}
bool Store::GetCatDead(int index) {
    return Settings::GetInt(Key("CatDead", index)) == 1;
}

// AddCat doesn't reset death or clear old items, so what stayed here would pass to the next cat
// with this number. The fields left alone are overwritten there.
void Store::DeleteCat(int index) {
    for (const char* field : {"CatName", "CatDead", "CatBullet"}) Settings::Delete(Key(field, index));
    for (int type = 1; type <= Define::BULLET_TYPES; ++type) Settings::Delete(ItemKey(index, type));
}

int Store::AddCat(int type, const std::string& name) {
    int index = GetCatCount() + 1;
    SetCatType(index, type);
    SetCatName(index, name);
    SetCatCreateDate(index);
    SetCatHP(index, Define::DEFAULT_HP);
    SetCatLevel(index, 1);
    SetCatExp(index, 0);  // a cat that had this number may have left some
    SetCatBulletLevel(index, Chance::Int(1, 5), 1);
    SetCatBullet(index);
    Define::selectedCatIndex = index;
    SetLastSelectedCatIndex(index);
    // The count comes last, so whoever goes by it doesn't meet a half-written cat.
    SetCatCount(index);
    return index;
}

// A field added to the store must be copied here too, or it stays with the number when its cat
// moves. Items that the source lacks read as 0 and so overwrite the target's.
static void CopyCat(int from, int to) {
    Store::SetCatDead(to, Store::GetCatDead(from));
    Store::SetCatType(to, Store::GetCatType(from));
    Store::SetCatName(to, Store::GetCatName(from));
    Store::SetCatLevel(to, Store::GetCatLevel(from));
    Store::SetCatCreateDate(to, Store::GetCatCreateDate(from));
    Store::SetCatExp(to, Store::GetCatExp(from));
    Store::SetCatHP(to, Store::GetCatHP(from));
    Store::SetCatBullet(to, Store::GetCatBullet(from));
    for (int type = 1; type <= Define::BULLET_TYPES; ++type)
        Store::SetCatBulletLevel(to, type, Store::GetCatBulletLevel(from, type));
}

void Store::RemoveCat(int index) {
    int count = GetCatCount();
    if (index < 1 || index > count) return;
    // Goes upwards, so that a cat is read before it is overwritten. When the second of 5 goes, 3,
    // 4 and 5 become 2, 3 and 4, and DeleteCat clears 5.
    for (int i = index; i < count; ++i) CopyCat(i + 1, i);
    DeleteCat(count);
    SetCatCount(count - 1);

    int& selected = Define::selectedCatIndex;
    // In that example a selected 4 becomes 3. If the removed cat was itself selected, the number
    // stays and now means the next cat; after the last there is none, so the first living one
    // takes over. FirstLivingCat reads the count, which must be lowered before.
    if (index < selected) --selected;
    if (selected > count - 1) selected = FirstLivingCat();
    SetLastSelectedCatIndex(selected);
}

int Store::FirstLivingCat() {
    for (int i = 1; i <= GetCatCount(); ++i)
        if (!GetCatDead(i)) return i;
    return 0;
}
