using System.Collections;

namespace Velmora.Game;

/// <summary>One request for a text. It always ends: with the text, or with an error that says nothing of the query.</summary>
public sealed class WebText(string address)
{
    public string Text { get; private set; } = "";
    public string Error { get; private set; } = "";

    /// <summary>The answer as a document; null when it is none.</summary>
    public JsonValue Json => JsonText.TryRead(Text, out var value) ? value : JsonValue.Null;

    /// <summary>Runs inside a routine. When that one ends, the request is given up.</summary>
    public IEnumerator Wait(double atMost = 20)
    {
        var request = World.Current.Platform.Http.Get(address);
        try { yield return Engine.Wait.Until(() => request.Done, atMost); }
        finally { if (!request.Done) request.Abort(); }
        Error = request.Done ? request.Error : $"{request.Address} did not answer in time";
        if (Error.Length == 0) Text = request.Text;
    }
}
