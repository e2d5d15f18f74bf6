using System.Collections;

namespace Velmora.Game;

/// <summary>Finds and masks words that players may not write. Case and full-width letters make no difference.</summary>
[Scripted]
public static class FilterKeyWords
{
    static readonly Lock building = new();
    static volatile WordTree? tree;

    /// <summary>Takes over the words, once; it may run on another thread. Until it has finished, nothing is found.</summary>
    public static void Init(string[] keyWords)
    {
        lock (building)
        {
            if (tree is not null && tree != WordTree.Empty) return;
            tree = WordTree.Empty;
            tree = new(keyWords.Select(word => Translation(word)));
        }
    }

    public static bool IsReady => tree is not null;

    /// <summary>Where words begin and how long they are.</summary>
    public static Dictionary<int, int> Find(string? content)
    {
        var found = new Dictionary<int, int>();
        if (string.IsNullOrEmpty(content)) return found;
        var text = Translation(content);
        var words = Tree;
        for (int start = 0, length; start < text.Length; start += Math.Max(1, length))
            if ((length = words.Match(text, start)) > 0) found[start] = length;
        return found;
    }

    public static bool Find(string? content, out string[] keyWords)
    {
        keyWords = [.. Find(content).Select(match => content!.Substring(match.Key, match.Value)).Distinct()];
        return keyWords.Length > 0;
    }

    /// <summary>Whether a word occurs anywhere, also one that only begins a longer path of words.</summary>
    public static bool Contain(string? content)
    {
        if (string.IsNullOrEmpty(content)) return false;
        var text = Translation(content);
        for (var start = 0; start < text.Length; start++)
            if (Tree.Begins(text, start)) return true;
        return false;
    }

    public static string? ReplaceKeywords(string? content)
    {
        if (Find(content) is not { Count: > 0 } found) return content;
        var masked = content!.ToCharArray();
        foreach (var (start, length) in found) masked.AsSpan(start, length).Fill('*');
        return new(masked);
    }

    /// <summary>The form in which texts are compared; every character keeps its place.</summary>
    public static char[] Translation(string content)
    {
        var folded = content.ToCharArray();
        foreach (ref var letter in folded.AsSpan())
        {
            if (letter is > '\uFF00' and <= '\uFF5E') letter = (char)(letter - 0xFEE0);
            if (char.IsAsciiLetterUpper(letter)) letter = (char)(letter + 32);
        }
        return folded;
    }

    static WordTree Tree => tree ?? throw new InvalidOperationException("未初始化");
}

/// <summary>Words as paths of characters from a common root.</summary>
sealed class WordTree
{
    public static readonly WordTree Empty = new([]);

    // One table for all steps: the node and the character lead to the next node.
    readonly Dictionary<long, int> steps = [];
    readonly BitArray ends;

    public WordTree(IEnumerable<char[]> words)
    {
        var last = new List<int>();
        foreach (var word in words)
        {
            var node = 0;
            foreach (var letter in word)
            {
                if (!steps.TryGetValue(Key(node, letter), out var next)) steps[Key(node, letter)] = next = steps.Count + 1;
                node = next;
            }
            // A blank line would make every place a word.
            if (node > 0) last.Add(node);
        }
        ends = new(steps.Count + 1);
        foreach (var node in last) ends[node] = true;
    }

    static long Key(int node, char letter) => (long)node << 16 | letter;

    /// <summary>The length of the longest path from a place, if it ends on a word; otherwise 0.</summary>
    public int Match(ReadOnlySpan<char> text, int start)
    {
        var node = 0;
        var place = start;
        while (place < text.Length && steps.TryGetValue(Key(node, text[place]), out var next)) { node = next; place++; }
        return ends[node] ? place - start : 0;
    }

    public bool Begins(ReadOnlySpan<char> text, int start)
    {
        for (var node = 0; start < text.Length && steps.TryGetValue(Key(node, text[start]), out node); start++)
            if (ends[node]) return true;
        return false;
    }
}
