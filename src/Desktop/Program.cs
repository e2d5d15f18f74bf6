namespace Velmora.Desktop; static class Program { static void Main() { } }
