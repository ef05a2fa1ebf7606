// Something to do with something, kept for later.
#pragma once
#include <functional>

struct IVelmoCommand {
    virtual ~IVelmoCommand() = default;
    virtual void Execute() = 0;
};

template<class T> struct VelmoCommand : IVelmoCommand {
    VelmoCommand(T target, std::function<void(T)> command) : Target(std::move(target)), Command(std::move(command)) {}
    void Execute() override { Command(Target); }

    T Target;
    std::function<void(T)> Command;
};
