#pragma once

// "1500 (+500)" in the markup of labels: what somebody has, and by how much it has just changed.
inline std::string MoneyWithChange(int64_t amount, int64_t change) {
    return fmt::format("[FFFFFF]{} ({}{}{}[FFFFFF])", amount, change > 0 ? "[00FF3C]" : "[FF0000]",
                       change > 0 ? "+" : "", change);
}
