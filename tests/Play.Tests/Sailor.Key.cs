using Velmora.Desktop;
using Velmora.Wire;

namespace Velmora.Tests;

partial class Sailor
{
    private static partial byte[] Key =>
        field ??= RsaKey.Read(File.ReadAllBytes(Path.Combine(Options.Checkout!, "built", "server.key")), whole: true).Public;
}
