// What stands for the ad network: a short advert over the game. The player can watch it to its reward, close
// it before, or make it fail.
#pragma once

#include "engine/Label.h"
#include "engine/Named.h"
#include "host/PhoneWindow.h"
#include "host/jni/JavaMachine.h"

namespace host {

class Advert : public PhoneWindow
{
public:
    /// The game hears through Java what becomes of it.
    static void show(JavaMachine& java);

    void update(float seconds) override;
    void onExit() override;

protected:
    void goBack() override;

private:
    using Report = void (*)(JNIEnv*, jclass);

    void onUILoaded() override;
    void showTimeLeft();
    void end(Report report);

    engine::Named<engine::Label> m_status{this, "advert_status"};
    JavaMachine* m_java = nullptr; ///< null once the game has heard the end
    float m_secondsLeft = 5;
};

} // namespace host
