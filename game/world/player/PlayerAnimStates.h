// Animation triggers for a hero who celebrates. Each starts a different animation of resources/Animations/Hero.xml.
#pragma once
#include <array>

namespace PlayerAnimStates {

inline constexpr auto CelebrationA = "Celebration_FistPumpKneel", CelebrationB = "Celebration_Jump",
                      CelebrationC = "Celebration_HandUp", CelebrationD = "Celebration_FistPump";
inline constexpr std::array Celebrations = {CelebrationA, CelebrationB, CelebrationC, CelebrationD};

}
