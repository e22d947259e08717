#pragma once

// The game server that the demo and the tests play against, on loopback.
class DemoServer {
public:
    DemoServer();
    ~DemoServer();
};
