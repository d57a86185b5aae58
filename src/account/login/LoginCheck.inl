#pragma once
#include "account/login/LoginCheck.h"
#include "account/session/BackendManager.h"

namespace MyGame {

template <class Answer>
std::function<void(const Answer&)> LoginCheck::CallbackTo(void (LoginCheck::*handler)(const Answer&))
{
    return BackendManager::me->WhileThisLasts(*this,
                                              [this, handler](const Answer& answer) { (this->*handler)(answer); });
}

}  // namespace MyGame
