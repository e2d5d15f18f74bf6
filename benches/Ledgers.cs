using Velmora.Tests;

namespace Velmora.Bench;

static class Ledgers
{
    [Bench("ledger", "which calls do something else since the server's rules were changed; --keep writes it down")]
    internal static void Run()
    {
        if (Environment.GetCommandLineArgs().Contains("--keep")) Ledger.Keep();
        else foreach (var evening in Ledger.Evenings) Console.WriteLine($"  {evening}: {Ledger.Difference(evening) ?? "as before"}");
    }
}
