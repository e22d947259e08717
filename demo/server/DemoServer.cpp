#include "demo/server/DemoServer.h"

DemoServer::DemoServer() = default;
DemoServer::~DemoServer() = default;
