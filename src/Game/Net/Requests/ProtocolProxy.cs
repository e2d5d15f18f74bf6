using Velmora.Wire;

namespace Velmora.Game;

/// <summary>Takes a typed reply; null when it could not be read or will never come.</summary>
public delegate void ResponseCallBack<T>(T? response) where T : ProtoBase;
public delegate void ResponseCommonCallBack(JsonValue response);

/// <summary>Typed requests without a gate. Features use <see cref="Gate"/>, which is built on the same reading.</summary>
public static class ProtocolProxy
{
    /// <param name="popupWaiting">Shows the waiting spinner until the answer is there.</param>
    public static void Request<T>(string callName, JsonValue? args, ResponseCallBack<T> cb, bool popupWaiting) where T : ProtoBase, new()
    {
        var end = Wait(popupWaiting);
        Client.Instance.Send(new(callName, BodyMode.Des, args)
        {
            Callback = json => { end(); cb(Parse<T>(callName, args, json)); },
            Dropped = () => { end(); cb(null); },
        });
    }

    public static void RequestCommon(string callName, JsonValue? args, ResponseCommonCallBack? cb, bool popupWaiting)
    {
        var end = Wait(popupWaiting);
        Client.Instance.Send(new(callName, BodyMode.Des, args)
        {
            Callback = json => { end(); cb?.Invoke(json); },
            Dropped = end,
            InPassing = !popupWaiting,
        });
    }

    /// <summary>Sends without waiting for an answer.</summary>
    public static void Notify(string callName, JsonValue? args) => Client.Instance.DesCall(callName, args);

    static Action Wait(bool popupWaiting)
    {
        var view = Client.Instance.View;
        var spinner = popupWaiting ? view.PopupAnimLoading() : 0;
        return () => { if (spinner > 0) view.CleanAnimLoading(spinner); };
    }

    /// <returns>The code, and the answer when it is 0 and there is one.</returns>
    internal static (int Code, T? Answer) Read<T>(string callName, JsonValue? args, JsonValue json) where T : class, IRecord, new()
    {
        var answer = new T();
        if (answer is ProtoBase own)
        {
            if (!Parses(callName, args, json, own)) return (Gate.Unreadable, null);
            return (own.Result, own.Result == 0 ? answer : null);
        }
        if (json.Int(0) is not 0 and var refusal) return (refusal, null);
        // There is nothing to tell.
        if (json[1].Count == 0) return (0, null);
        answer.Read(json[1]);
        return (0, answer);
    }

    static T? Parse<T>(string callName, JsonValue? args, JsonValue json) where T : ProtoBase, new()
    {
        var reply = new T();
        return Parses(callName, args, json, reply) ? reply : null;
    }
    static bool Parses(string callName, JsonValue? args, JsonValue json, ProtoBase reply)
    {
        if (reply.ParseFromJSON(json)) return true;
        Journal.Warn($"[protocol]call name {callName}({Veiled(args)}), parse error {reply.GetType().Name}, json: {Veiled(json)}");
        return false;
    }

    // Tokens, keys and signatures are long words without a space; they have no place in a log.
    static JsonValue Veiled(JsonValue? value) => value switch
    {
        null => JsonValue.Null,
        { Kind: JsonKind.Text } when value.Text() is { Length: >= 16 } text
            && text.All(c => char.IsAsciiLetterOrDigit(c) || c is '-' or '_' or '=' or '+' or '/') => "…",
        { Kind: JsonKind.List } => JsonValue.ListOf(value.Select(Veiled)),
        { Kind: JsonKind.Map } => Fields(value),
        _ => value.Copy(),
    };
    static JsonValue Fields(JsonValue map)
    {
        var veiled = new JsonValue();
        foreach (var (key, value) in map.Pairs) veiled[key] = key is "token" or "session" or "key" or "sign" ? "…" : Veiled(value);
        return veiled;
    }
}
