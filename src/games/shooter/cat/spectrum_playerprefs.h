#pragma once
#include <string>

// The player's cats. They live on the device alone, counted from 1 without a gap. A field that was never written is 0
// or empty.
struct Spectrum_Playerprefs {
    static void SetRegist();  // the first cat has been welcomed
    static bool GetRegist();
    static void SetCatCount(int count);
    static int GetCatCount();
    static void SetLastSelectedCatIndex(int index);  // 0: none
    static int GetLastSelectedCatIndex();

    static void SetCatType(int index, int type);
    static int GetCatType(int index);
    static void SetCatName(int index, const std::string& name);
    static std::string GetCatName(int index);
    static void SetCatCreateDate(int index);  // today
    static void SetCatCreateDate(int index, const std::string& date);
    static std::string GetCatCreateDate(int index);
    static void SetCatLevel(int index, int level);
    static int GetCatLevel(int index);
    static void SetCatExp(int index, int exp);  // points within the level
    static int GetCatExp(int index);
    static void SetCatHP(int index, int hp);
    static int GetCatHP(int index);
    static void SetCatBullet(int index, int value = 1);  // it has records of items
    static int GetCatBullet(int index);
    static void SetCatBulletLevel(int index, int bulletType, int level);  // the item's type + 1
    static int GetCatBulletLevel(int index, int bulletType);
    static void SetCatDead(int index, bool isDead);
    static bool GetCatDead(int index);

    static void DeleteCat(int index);  // its name, its items and whether it is dead

    // What adopting and deleting do to the whole store.
    static int AddCat(int type, const std::string& name);  // selects it and gives its number
    static void RemoveCat(int index);                      // the cats after it move up, and so does the selection
    static int FirstLivingCat();                           // 0 when there is none
};
