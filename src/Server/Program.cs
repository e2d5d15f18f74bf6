namespace Velmora.Server; static class Program { static void Main() { } }
