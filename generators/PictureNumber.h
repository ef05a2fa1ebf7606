// What differs from picture to picture of a comic (a pose, the weather, from where it is seen) goes by a number that its comic and its
// place there make, and not by what is said: who mends a comma finds the same picture again.
#pragma once
#include <string>

inline int pictureNumber(const std::string& comic, int place) {
    unsigned number = 2166136261u;
    for (unsigned char letter : comic) number = (number ^ letter) * 16777619u;
    while (place-- > 0) number = (number ^ 1) * 16777619u;
    return int(number % 1'000'000'007) + 1;
}

// The place that makes this number; 0: none does.
inline int placeOfPicture(const std::string& comic, int number) {
    constexpr int most = 200;
    for (int place = 1; place <= most; ++place) if (pictureNumber(comic, place) == number) return place;
    return 0;
}
