using System.Xml;

namespace Velmora.Engine;

/// <summary>Something wrong in a page or kit file.</summary>
/// <param name="Piece">The element, with its name where it has one.</param>
public sealed record PageProblem(string File, int Line, string Piece, string Text)
{
    public override string ToString() => $"{File}:{Line}: <{Piece}> {Text}";
}

/// <summary>One element of a page file with the line on which it stands.</summary>
sealed class Element(string kind, string file, int line)
{
    public string Kind => kind;
    public string File => file;
    public int Line => line;
    public Dictionary<string, string> Attributes { get; } = [];
    public List<Element> Children { get; } = [];
    public string? this[string attribute] => Attributes.GetValueOrDefault(attribute);

    /// <summary>What a wrong value in a file leads to, as against a fault of the program.</summary>
    public static bool IsSlip(Exception problem) =>
        problem is FormatException or ArgumentException or OverflowException or IndexOutOfRangeException;

    public PageProblem Problem(string text) =>
        new(file, line, Attributes.TryGetValue("name", out var name) ? $"{kind} name=\"{name}\"" : kind, text);

    /// <summary>Reads a file. Where it is broken, what stands before the break is given.</summary>
    public static Element? Read(string file, string text, List<PageProblem> problems)
    {
        Element? root = null;
        var open = new Stack<Element>();
        using var reader = XmlReader.Create(new StringReader(text),
            new() { IgnoreComments = true, IgnoreWhitespace = true, DtdProcessing = DtdProcessing.Prohibit });
        try
        {
            while (reader.Read())
            {
                if (reader.NodeType == XmlNodeType.EndElement) open.Pop();
                if (reader.NodeType != XmlNodeType.Element) continue;
                var element = new Element(reader.Name, file, ((IXmlLineInfo)reader).LineNumber);
                if (open.TryPeek(out var parent)) parent.Children.Add(element); else root = element;
                if (!reader.IsEmptyElement) open.Push(element);
                while (reader.MoveToNextAttribute()) element.Attributes[reader.Name] = reader.Value;
            }
        }
        catch (XmlException problem)
        {
            problems.Add(new(file, problem.LineNumber, open.TryPeek(out var within) ? within.Kind : "file",
                $"is broken here, the rest is left out: {problem.Message}"));
        }
        return root;
    }
}
