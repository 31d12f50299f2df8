/*
 * Looks up the IPv4 address of a name with the system's resolver, keeps the first result, and
 * formats it as text on request.
 */
#include "sys/net/Host.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <cstring>

namespace sys::net {

void Host::construct(const String& name) {
  host = name;
  addrinfo wanted{}, *found = nullptr;
  wanted.ai_family = AF_INET;
  wanted.ai_socktype = SOCK_STREAM;
  int failed;
  {
    World::Unlock unlock;  // a DNS lookup may wait for a server
    failed = getaddrinfo(name.c_str(), nullptr, &wanted, &found);
  }
  // Checked after the block, so that the global lock is held again when the exception is created.
  if (failed) throwValue("Unresolved host " + name);
  std::memcpy(&ip, &reinterpret_cast<sockaddr_in*>(found->ai_addr)->sin_addr, 4);
  freeaddrinfo(found);
}

String Host::toString() {
  char text[INET_ADDRSTRLEN];
  return inet_ntop(AF_INET, &ip, text, sizeof text);
}

}  // namespace sys::net
