// Some details of a comic's pictures are random: poses, the weather, the camera. They depend on a number that is made from the comic and
// the picture's position in it. The number doesn't depend on the dialogue, so a corrected comma doesn't change the picture.
#pragma once
#include <string>

// Returns the number for the picture at this position. `comic` is the comic's name, or another text that only this comic has.
inline int pictureNumber(const std::string& comic, int place) {
    unsigned number = 2166136261u;
    for (unsigned char letter : comic) number = (number ^ letter) * 16777619u;
    while (place-- > 0) number = (number ^ 1) * 16777619u;
    return int(number % 1'000'000'007) + 1;
}

// Returns the position in the comic, counted from 1, whose picture has this number. Returns 0 if there is none.
inline int placeOfPicture(const std::string& comic, int number) {
    constexpr int maxPlace = 200;
    for (int place = 1; place <= maxPlace; ++place) if (pictureNumber(comic, place) == number) return place;
    return 0;
}
