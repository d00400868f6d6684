#pragma once

// As an int, whatever a file or a server has said: the nearest one that there is, and 0 for what is no number.
inline int ToInt(double number) {
    if (std::isnan(number)) return 0;
    return int(std::clamp<double>(number, std::numeric_limits<int>::min(), std::numeric_limits<int>::max()));
}
