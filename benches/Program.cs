namespace Velmora.Bench; static class Program { static void Main() { } }
