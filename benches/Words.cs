using System.Text;
using Velmora.Game;

namespace Velmora.Bench;

static class Words
{
    [Bench("words", "masking words in what players write")]
    public static void Mask()
    {
        // Short words of few letters, so that many begin alike, and a text that meets them everywhere.
        var chance = new Random(1);
        string Word(int length)
        {
            var word = new StringBuilder();
            while (word.Length < length) word.Append((char)(chance.Next(4) == 0 ? '海' + chance.Next(200) : 'a' + chance.Next(26)));
            return word.ToString();
        }
        FilterKeyWords.Init([.. Enumerable.Range(0, 10_000).Select(_ => Word(chance.Next(2, 9)))]);
        var text = Word(200);
        const int times = 20000;
        Figure.AtMost("masking 200 characters, 10,000 words", Figure.Milliseconds(() =>
        {
            for (var i = 0; i < times; i++) FilterKeyWords.ReplaceKeywords(text);
        }) * 1000 / times, 50, "µs");
    }
}
