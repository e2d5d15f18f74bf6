using Velmora.Wire;

namespace Velmora.ContentBuilder;

/// <summary>
/// The key of the game server: its public half goes to the clients, the whole to the local server. It is made once for each checkout
/// and leaves it only with a published game.
/// </summary>
static class Keys
{
    [Maker]
    public static IEnumerable<Job> Make(Content content)
    {
        const string own = "keys/server.key";
        if (!content.Has(own))
        {
            using var key = RsaKey.Make();
            Disk.Write(Path.Combine(content.Root, own), key.Private);
        }
        return
        [
            Job.Pack("res/atlas_login", [own],
                [new("Assets/kovsec/load.jpg.bytes", () => RsaKey.Read(content.Bytes(own), whole: true).Public)]),
            new Job("server.key", [own], () => content.Bytes(own)),
        ];
    }
}
