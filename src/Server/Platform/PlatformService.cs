using System.Security.Cryptography;
using Velmora.Engine;
using Velmora.Wire;
using static Velmora.Wire.ClientCmdsCodes;

namespace Velmora.Server;

/// <summary>Tells clients about versions, servers and notices before they choose a game server.</summary>
sealed class PlatformService(UpdateService updates)
{
    // Clients sign their queries with it. Whoever reaches a loopback port needs no checking.
    readonly string key = RandomNumberGenerator.GetHexString(8, lowercase: true);

    public (short, object?[])? Answer(short opcode, Packet question) => opcode switch
    {
        CLIENT_HEART_BEAT => (SERVER_HEART_BEAT, []),
        CLIENT_CHECK_AUTH => (SERVER_CHECK_RESULT, [OSS_RESULT_OK, key]),
        CLIENT_OSS_QUERY => Query(question.GetInt(), question.GetString() ?? ""),
        _ => null,
    };

    (short, object?[])? Query(int kind, string address)
    {
        var query = System.Web.HttpUtility.ParseQueryString(address[(address.IndexOf('?') + 1)..]);
        var answer = kind switch
        {
            REQUEST_FIRST_DIALOG => new() { ["return_code"] = 1, ["result"] = [new JsonValue { ["group_type"] = "0" }] },
            REQUEST_PACKAGE_UPDATE => updates.PackageUpdate(query["version"] ?? ""),
            REQUEST_PACKAGE_LIST => updates.PackageList(),
            _ => new() { ["return_code"] = 0, ["return_msg"] = "nobody knows" },
        };
        return (SERVER_OSS_RESULT, [OSS_RESULT_OK, kind, answer.ToString()]);
    }
}
