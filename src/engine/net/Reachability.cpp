#include "engine/net/Reachability.h"

#include <ifaddrs.h>
#include <net/if.h>

#include "engine/net/Address.h"

namespace engine {

static bool IsInANetwork() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return true;   // without the list of networks, a try is worth it
    bool isConnected = false;
    for (const ifaddrs* one = all; one; one = one->ifa_next)
        isConnected |= (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
    freeifaddrs(all);
    return isConnected;
}

bool IsWithinReach(const std::string& url) {
    if (*reachStandIn) return **reachStandIn;
    std::optional<Address> address = Address::Parse(url);
    return address && (address->IsLoopback() || IsInANetwork());
}

}   // namespace engine
