#pragma once

// What the shoes of each slot's avatar measure, so that stages can keep feet on the floor. A value stays until the next
// shoes replace it.
class ShoesHeightManager {
public:
    static void SetShoesHeight(int slot, float height) { g_heightDic[slot] = height; }
    static void SetStartHeight(int slot, float startY) { g_startYDic[slot] = startY; }

    // Of the foot bone above the sole.
    static float GetShoesHeightDictionary(int slot) { return Get(g_heightDic, slot, GetDefaultShoesHeight()); }
    static float GetDefaultShoesHeight() { return 0.1f; }
    // Of the sole, in the pose that the shoes were made in.
    static float GetStartYDictionary(int slot) { return Get(g_startYDic, slot, GetDefaultStartY()); }
    static float GetDefaultStartY() { return 0; }

private:
    static float Get(const std::map<int, float>& values, int slot, float otherwise) {
        auto found = values.find(slot);
        return found == values.end() ? otherwise : found->second;
    }

    static inline std::map<int, float> g_heightDic, g_startYDic;
};
