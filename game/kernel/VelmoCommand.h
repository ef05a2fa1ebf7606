// Stores a function and its target, to call the function later:
//
//   VelmoCommand<Ref<Lamp>> switchOn(lamp, [](auto& lamp) { lamp->Shine(); });
//   switchOn.Execute();
#pragma once
#include <functional>
#include <utility>

struct IVelmoCommand {
    virtual ~IVelmoCommand() = default;
    virtual void Execute() = 0;
};

template<class T> struct VelmoCommand : IVelmoCommand {
    VelmoCommand(T target, std::function<void(T&)> command) : Target(std::move(target)), Command(std::move(command)) {}
    void Execute() override { Command(Target); }

    T Target;
    std::function<void(T&)> Command;
};
