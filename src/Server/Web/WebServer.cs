using System.IO.Compression;
using System.Net;
using System.Net.Sockets;
using Velmora.Engine;

namespace Velmora.Server;

/// <summary>Answers web requests on loopback. Each path belongs to the service that has taken it.</summary>
public sealed class WebServer : IDisposable
{
    readonly HttpListener listener;
    readonly List<(string Path, Action<WebCall> Answer)> services = [];

    /// <param name="port">0 takes any free one.</param>
    public WebServer(int port = 0)
    {
        for (var tries = port == 0 ? 20 : 1; ; tries--)
        {
            Port = port == 0 ? FreePort() : port;
            listener = new() { Prefixes = { Address } };
            try { listener.Start(); break; }
            // Somebody else was quicker.
            catch (HttpListenerException) when (tries > 1) { listener.Close(); }
        }
        _ = Listen();
    }

    public int Port { get; }
    /// <summary>Ends in "/".</summary>
    public string Address => $"http://127.0.0.1:{Port}/";

    static int FreePort()
    {
        using var probe = new TcpListener(IPAddress.Loopback, 0);
        probe.Start();
        return ((IPEndPoint)probe.LocalEndpoint).Port;
    }

    /// <summary>Takes everything below a path, such as "/res/".</summary>
    public void On(string path, Action<WebCall> answer) { lock (services) services.Add((path, answer)); }

    async Task Listen()
    {
        try
        {
            while (true)
            {
                var context = await listener.GetContextAsync();
                // The pool's own threads carry the lines of players, who shouldn't wait for a password or a slow download.
                _ = Task.Factory.StartNew(() => Answer(context), TaskCreationOptions.LongRunning);
            }
        }
        catch (Exception problem) when (problem is HttpListenerException or ObjectDisposedException or InvalidOperationException) { }
    }

    void Answer(HttpListenerContext context)
    {
        try
        {
            var path = context.Request.Url!.AbsolutePath;
            (string Path, Action<WebCall> Answer) service;
            lock (services) service = services.Find(service => path.StartsWith(service.Path, StringComparison.Ordinal));
            var call = new WebCall(context, service.Path ?? "");
            if (service.Answer is null) call.Refuse(); else service.Answer(call);
        }
        // The caller has gone.
        catch (Exception problem) when (problem is HttpListenerException or IOException or ObjectDisposedException) { }
        catch (Exception problem)
        {
            Journal.Exception(problem, context.Request.Url?.AbsolutePath ?? "");
            try { context.Response.StatusCode = 500; } catch (InvalidOperationException) { } // It had begun to answer.
        }
        finally
        {
            try
            {
                context.Response.Close();
            }
            catch (Exception problem) when (problem is HttpListenerException or IOException or ObjectDisposedException
                or InvalidOperationException) { }
        }
    }

    public void Dispose() => listener.Close();
}

/// <summary>One request and its answer.</summary>
public sealed class WebCall(HttpListenerContext context, string service)
{
    /// <summary>What follows the path of the service.</summary>
    public string Path { get; } = Uri.UnescapeDataString(context.Request.Url!.AbsolutePath)[service.Length..];
    /// <summary>A value of the query; empty when it is missing.</summary>
    public System.Collections.Specialized.NameValueCollection Query => context.Request.QueryString;
    public string this[string key] => context.Request.QueryString[key] ?? "";

    public void Send(JsonValue answer) => Send(JsonText.Write(answer), "application/json");
    public void Send(string text, string kind = "text/plain")
    {
        var bytes = System.Text.Encoding.UTF8.GetBytes(text);
        // At each start a slow line would be busy four times as long with the list of all packages.
        if (context.Request.Headers["Accept-Encoding"]?.Contains("gzip", StringComparison.Ordinal) == true)
        {
            using var packed = new MemoryStream();
            using (var packing = new GZipStream(packed, CompressionLevel.Optimal)) packing.Write(bytes);
            bytes = packed.ToArray();
            context.Response.Headers["Content-Encoding"] = "gzip";
        }
        Send(bytes, kind + "; charset=utf-8");
    }
    public void Send(byte[] bytes, string kind = "application/octet-stream")
    {
        (context.Response.ContentType, context.Response.ContentLength64) = (kind, bytes.Length);
        context.Response.OutputStream.Write(bytes);
    }
    public void SendFile(string path)
    {
        using var file = File.OpenRead(path);
        context.Response.ContentLength64 = file.Length;
        file.CopyTo(context.Response.OutputStream);
    }
    public void Refuse(int status = 404) => context.Response.StatusCode = status;
}
