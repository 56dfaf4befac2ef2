// The phone's activity around the game, without a phone: it loads the game, answers what the game asks
// through Java, and calls the game back as a phone does: a little later, on the main thread.
#pragma once

#include "engine/Ref.h"
#include "host/Options.h"
#include "host/jni/JavaMachine.h"

#include <string>

namespace host {

class Store;

class Activity
{
public:
    explicit Activity(const Options& options);
    ~Activity();
    Activity(const Activity&) = delete;

    const JavaMachine& java() const { return m_java; }

private:
    void requestPermission();
    void showSettings();
    void answerPermission(const std::string& answer);
    void deliverLink();
    void showNotice(const std::string& title, const std::string& text, const std::string& link);

    JavaMachine m_java;
    std::string m_permission;
    std::string m_link;
    engine::Ref<Store> m_store;
};

} // namespace host
