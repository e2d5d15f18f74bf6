using Velmora.Engine;

namespace Velmora.Server;

/// <summary>
/// Server --data FOLDER --content FOLDER: takes free ports on loopback and tells them in one line of JSON. It ends with its input.
/// </summary>
static class Program
{
    static int Main(string[] arguments)
    {
        if (arguments is not ["--data", var data, "--content", var content]) { Console.Error.WriteLine("Server --data FOLDER --content FOLDER"); return 2; }
        Directory.CreateDirectory(data);
        using var web = new WebServer();
        using var platform = new PlatformServer(new PlatformService(new UpdateService(content, web)).Answer);
        web.On("/client/zuv.x", call => call.Send(new JsonValue { ["zuv1"] = new JsonValue { ["Domain"] = "127.0.0.1", ["Ip"] = "127.0.0.1", ["Port"] = platform.Port } }));
        Console.WriteLine(new JsonValue { ["web"] = web.Port, ["platform"] = platform.Port });
        while (Console.ReadLine() is not null) { }
        return 0;
    }
}
