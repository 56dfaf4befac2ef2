// What a class has answered with Node::on(), on its way to the buttons and sequences of its UI file.
#pragma once

#include "engine/Node.h"

namespace engine {

struct Answers
{
    struct Answer
    {
        std::string selector;
        PressHandler plain;
        std::function<void(int)> numbered;
    };
    std::vector<Answer> all;

    /// Empty when there is none.
    PressHandler find(const std::string& selector) const;
};

} // namespace engine
