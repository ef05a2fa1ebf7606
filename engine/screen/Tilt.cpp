#include "engine/screen/Tilt.h"
#include "engine/core/World.h"
#include "engine/screen/Input.h"
#include "engine/screen/Screen.h"
#include <SDL.h>
#include <algorithm>

namespace engine {
namespace {

struct Sensor {                                // `handle` is null if there is no sensor, as on most desktops
    explicit Sensor(World&) {
        if (SDL_InitSubSystem(SDL_INIT_SENSOR)) return;
        // Sensor events aren't needed, because tilt() reads the sensor itself; they would only wake an idle window.
        SDL_EventState(SDL_SENSORUPDATE, SDL_IGNORE);
        for (int i = 0; i < SDL_NumSensors() && !handle; ++i)
            if (SDL_SensorGetDeviceType(i) == SDL_SENSOR_ACCEL) handle = SDL_SensorOpen(i);
    }
    ~Sensor() { if (handle) SDL_SensorClose(handle); }
    Sensor(const Sensor&) = delete;
    SDL_Sensor* handle = nullptr;
};

// Returns the tilt that the sensor measures. Its axes belong to the device, so they depend on how the device is held.
float measuredTilt(SDL_Sensor* sensor) {
    float pull[3] = {};
    SDL_SensorUpdate();                        // reads the sensor now: SDL doesn't do that by itself while sensor events are ignored
    SDL_SensorGetData(sensor, pull, 3);
    auto orientation = SDL_GetDisplayOrientation(0);
    float aside = orientation == SDL_ORIENTATION_LANDSCAPE ? -pull[1]
        : orientation == SDL_ORIENTATION_LANDSCAPE_FLIPPED ? pull[1] : pull[0];
    return aside / SDL_STANDARD_GRAVITY;
}

}

float tilt() {
    auto* sensor = World::current().part<Sensor>().handle;
    Vector2 mouse = input().position();
    bool hasMoved = !(mouse == Vector2{});
    float leans = sensor ? measuredTilt(sensor) : hasMoved ? mouse.x / screen().size().x * 2 - 1 : 0;
    return std::clamp(leans, -1.f, 1.f);
}

}
