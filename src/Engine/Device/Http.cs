using System.Net;
using System.Net.Http.Headers;
using System.Text;

namespace Velmora.Engine;

/// <summary>Downloads and web requests.</summary>
public interface IHttp
{
    /// <summary>
    /// Fetches an address: http, https, "file://" or a path. A receiver gets the body piece by piece on a worker thread,
    /// with the announced length (-1 when unknown); without one the body is kept in the answer.
    /// </summary>
    Download Get(string address, Action<ReadOnlyMemory<byte>, long>? receiver = null);
}

/// <summary>One request. It always ends; an empty <see cref="Operation.Error"/> means success.</summary>
public sealed class Download(string address) : Operation
{
    readonly CancellationTokenSource cancel = new();
    internal CancellationToken Token => cancel.Token;
    internal long Length = -1;
    /// <summary>How many bytes have come.</summary>
    public long Received { get; internal set; }

    /// <summary>The address without its query, which may hold secrets.</summary>
    public string Address { get; } = address.Split('?')[0];
    public int Status { get; internal set; }
    public byte[] Bytes { get; internal set; } = [];
    public string Text => Encoding.UTF8.GetString(Bytes);
    public override float Progress => Done ? 1 : Length > 0 ? Math.Min(1, Received / (float)Length) : 0;

    /// <summary>Stops it. Nothing more is received; the error says so.</summary>
    public void Abort() => cancel.Cancel();
}

/// <summary>The real network.</summary>
public sealed class Http : IHttp, IDisposable
{
    readonly HttpClient client = new(new SocketsHttpHandler
    {
        ConnectTimeout = TimeSpan.FromSeconds(15), AutomaticDecompression = DecompressionMethods.All,
        // Servers close idle connections after 15 seconds or so, and what is sent at that very moment gets lost.
        PooledConnectionIdleTimeout = TimeSpan.FromSeconds(5),
        Proxy = new ProxyElsewhere(HttpClient.DefaultProxy),
    })
    {
        Timeout = Timeout.InfiniteTimeSpan,
        DefaultRequestHeaders = { UserAgent = { new ProductInfoHeaderValue("Velmora", "1.0") } },
    };

    public Download Get(string address, Action<ReadOnlyMemory<byte>, long>? receiver = null)
    {
        var download = new Download(address);
        download.Begin();
        _ = Task.Run(() => Fetch(download, address, receiver));
        return download;
    }

    async Task Fetch(Download download, string address, Action<ReadOnlyMemory<byte>, long>? receiver)
    {
        var error = "";
        try
        {
            if (address.StartsWith("http://", StringComparison.OrdinalIgnoreCase)
                || address.StartsWith("https://", StringComparison.OrdinalIgnoreCase))
            {
                using var answer = await client.GetAsync(address, HttpCompletionOption.ResponseHeadersRead, download.Token);
                download.Status = (int)answer.StatusCode;
                if (!answer.IsSuccessStatusCode) error = $"{download.Address} answered {download.Status} {answer.ReasonPhrase}";
                else
                {
                    await using var body = await answer.Content.ReadAsStreamAsync(download.Token);
                    await Receive(download, body, answer.Content.Headers.ContentLength ?? -1, receiver);
                }
            }
            else
            {
                var path = address.StartsWith("file://", StringComparison.OrdinalIgnoreCase) ? "/" + address[7..].TrimStart('/') : address;
                await using var file = File.OpenRead(OperatingSystem.IsWindows() ? path.TrimStart('/') : path);
                await Receive(download, file, file.Length, receiver);
            }
        }
        catch (OperationCanceledException) { error = $"{download.Address} was given up"; }
        // Messages of the network library may quote the address with its query.
        catch (Exception problem)
        {
            error = $"{download.Address}: {problem.GetBaseException().Message.Replace(address, download.Address)}";
        }
        download.End(error);
    }

    static async Task Receive(Download download, Stream body, long length, Action<ReadOnlyMemory<byte>, long>? receiver)
    {
        download.Length = length;
        using var kept = receiver is null ? new MemoryStream() : null;
        var piece = new byte[64 * 1024];
        for (int count; (count = await body.ReadAsync(piece, download.Token)) > 0;)
        {
            download.Received += count;
            kept?.Write(piece, 0, count);
            receiver?.Invoke(piece.AsMemory(0, count), length);
        }
        if (length >= 0 && download.Received < length)
            throw new IOException($"the body ended after {download.Received} of {length} bytes");
        if (kept is not null) download.Bytes = kept.ToArray();
    }

    public void Dispose() => client.Dispose();
}

/// <summary>The proxy that the player's system names, but never for this machine: it could not reach the game's own server.</summary>
sealed class ProxyElsewhere(IWebProxy proxy) : IWebProxy
{
    public ICredentials? Credentials { get => proxy.Credentials; set => proxy.Credentials = value; }
    public Uri? GetProxy(Uri address) => address.IsLoopback ? null : proxy.GetProxy(address);
    public bool IsBypassed(Uri address) => address.IsLoopback || proxy.IsBypassed(address);
}
