using System.Collections;
using Velmora.Wire;

namespace Velmora.Game;

partial class VersionCheck
{
    /// <summary>The most downloads at a time, and how often failed ones are tried again while nothing arrives.</summary>
    const int conNum = 6, mMaxRetryTimes = 1;
    /// <summary>Seconds without a single byte after which a download counts as failed.</summary>
    const double longestSilence = 30;

    Mapping mServer = new();
    long downloadSize, mDownloadedFileSize;
    // For the player.
    (string Title, string Text) lastFailure;

    /// <summary>Fetches what has changed. Nothing of it takes effect before everything is there.</summary>
    IEnumerator Update(Mapping server, List<BundleInfo> changes)
    {
        mSplash?.Active = false;
        mServer = server;
        // An update that was cut short goes on where it ended.
        var looking = Operation<List<BundleInfo>>.Run(() => [.. changes.Where(package => !folder.Has(package))],
            "The packages of an earlier update");
        yield return looking;
        var missing = looking.Result ?? changes;
        (downloadSize, mDownloadedFileSize) = (missing.Sum(package => package.Size), 0);
        Log.W("{0} files need download", missing.Count);
        if (missing.Count > 0 && !mIsWifiState)
        {
            var agreed = false;
            OnAssetsUpdate(DLG_CONTENT_ASSETSUPDATE.Fill(ConvertSize(downloadSize)), () => agreed = true);
            while (!agreed) yield return null;
        }
        ShowProgressUI();

        for (var tries = -1; missing.Count > 0; )
        {
            var failed = new List<BundleInfo>();
            yield return Fetch(missing, failed);
            // On a bad line whatever still arrives gives the rest another chance.
            tries = failed.Count < missing.Count ? 0 : tries + 1;
            missing = failed;
            if (failed.Count > 0 && tries >= mMaxRetryTimes) { Fail(); yield break; }
        }

        var changing = Operation<PatchFolder>.Run(() => { folder.Change(server, changes); return folder; }, "The update");
        yield return changing;
        if (changing.Error.Length > 0)
        {
            lastFailure = Refused(changing.Error);
            Fail();
            yield break;
        }
        TakeVersion();
        DoCheckingEnding();

        // What has arrived is kept, whether he tries again now or at the next start. By then there may be something newer.
        void Fail() => Retry(lastFailure.Title, lastFailure.Text, CheckAgain);
    }

    (string, string) Refused(string reason) => (DLG_TITLE_ASSETSUPDATE, $"{DISK_ERRORMESSAGE}\n{reason}");

    IEnumerator Fetch(List<BundleInfo> packages, List<BundleInfo> failed)
    {
        var left = new Stack<BundleInfo>(packages);
        var running = new List<Routine>();
        while (left.Count > 0 || running.Count > 0)
        {
            running.RemoveAll(download => download.Ended);
            while (left.Count > 0 && running.Count < conNum && DeviceInfo.GetNetType() != eNetType.NetType_None)
                running.Add(Run(Fetch(left.Pop(), failed)));
            yield return null;
        }
    }

    IEnumerator Fetch(BundleInfo package, List<BundleInfo> failed)
    {
        using var arrival = folder.Receive(package);
        var counted = 0L;
        var request = World.Platform.Http.Get(
            $"{SERVER_RES_URL}{string.Join('/', package.Name.Split('/').Select(Uri.EscapeDataString))}.{package.Crc}", arrival.Receive);
        try
        {
            for (var heard = Clock.Real; !request.Done; )
            {
                yield return null;
                if (arrival.Size != counted)
                {
                    Count(arrival.Size);
                    heard = Clock.Real;
                }
                if (Clock.Real - heard > longestSilence) request.Abort();
            }
        }
        finally { request.Abort(); }

        var failure = request.Error;
        if (failure.Length == 0)
        {
            var keeping = Operation<string>.Run(arrival.Keep, package.Name);
            yield return keeping;
            failure = keeping.Result ?? keeping.Error;
        }
        if (failure.Length > 0)
        {
            lastFailure = arrival.Refusal.Length > 0 ? Refused(arrival.Refusal)
                // The whole address is for the log.
                : (NET_WARNING_TITLE, $"{NET_ERRORMESSAGE}\n{package.Name}: {failure.Replace(request.Address, "").TrimStart(':', ' ')}");
            Journal.Warn($"Package {package.Name}: {failure}");
            Log.SE("下载文件:{0} 出错：{1}", package.Name, failure);
            failed.Add(package);
        }
        // What failed comes anew.
        Count(failure.Length > 0 ? 0 : package.Size);

        void Count(long size)
        {
            mDownloadedFileSize += size - counted;
            counted = size;
            OnProgress();
        }
    }
}
