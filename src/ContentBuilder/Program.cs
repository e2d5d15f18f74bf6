namespace Velmora.ContentBuilder; static class Program { static void Main() { } }
