// A web server for tests:
//
//   LocalServer server([](const std::string& request) { return "HTTP/1.0 200 OK\r\n\r\nhello"; });
//   network().send({.address = server.url}, ...);
#pragma once
#include <functional>
#include <netinet/in.h>
#include <stdexcept>
#include <string>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

// Answers each request from this computer with the result of `answer`.
class LocalServer {
public:
    explicit LocalServer(std::function<std::string(const std::string&)> answer)
        : mAnswer(std::move(answer)), mSocket(socket(AF_INET, SOCK_STREAM, 0)) {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(mSocket, reinterpret_cast<sockaddr*>(&address), size) || listen(mSocket, 5)) throw std::runtime_error("no server");
        getsockname(mSocket, reinterpret_cast<sockaddr*>(&address), &size);
        url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
        mThread = std::thread([this] { serve(); });
    }
    ~LocalServer() {
        shutdown(mSocket, SHUT_RDWR);
        mThread.join();
        close(mSocket);
    }
    std::string url;
private:
    void serve() {
        for (int client; (client = accept(mSocket, nullptr, nullptr)) >= 0; close(client)) {
            std::string request(4096, '\0');
            request.resize(std::size_t(std::max<ssize_t>(recv(client, request.data(), request.size(), 0), 0)));
            auto reply = mAnswer(request);
            for (std::size_t at = 0; at < reply.size();) {
                auto sent = ::send(client, reply.data() + at, reply.size() - at, MSG_NOSIGNAL);
                if (sent <= 0) break;
                at += std::size_t(sent);
            }
            shutdown(client, SHUT_WR);
            char rest;
            while (recv(client, &rest, 1, 0) > 0) {}
        }
    }
    std::function<std::string(const std::string&)> mAnswer;
    int mSocket;
    std::thread mThread;
};
