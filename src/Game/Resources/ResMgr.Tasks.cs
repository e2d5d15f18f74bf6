namespace Velmora.Game;

partial class ResMgr
{
    /// <summary>The most tasks that are stepped at a time.</summary>
    const int most = 6;
    /// <summary>The package of what is asked for without one.</summary>
    internal const string BuiltInAssets = "resources";

    readonly List<LoaderTask> mPriorLoadTasks = [], mLoadTasks = [], mProcessingTasks = [];
    bool mbLoading, mbTryReleaseTask;
    Action? cancelled, scriptCancelled;

    static int s_TaskSeq = 1;

    /// <summary>One request: what it loads, and whom it answers when all of that has ended.</summary>
    sealed class LoaderTask(string package, LoadAssetTask[] loads, Action? ended)
    {
        public int taskId { get; } = s_TaskSeq++;
        public string Package => package;
        public LoadAssetTask[] Loads => loads;
        public Action? Ended => ended;
        /// <summary>A cancel lets it end without its answer.</summary>
        public bool Marked;

        public bool Step()
        {
            var done = true;
            foreach (var load in loads)
            {
                load.Update();
                done &= load.IsDone;
            }
            return done;
        }
        public void Dispose() { foreach (var load in loads) load.Dispose(); }
    }

    /// <summary>
    /// Queues a request and gives its id. Loading begins at once; the queue only limits how much is finished in a frame.
    /// </summary>
    int Start(string package, LoadAssetTask[] loads, Action? ended, bool prior = false, bool track = true)
    {
        var task = new LoaderTask(package, loads, ended);
        if (track) LoadTrackMgr.Instance.AddAutoTrackTask(task.taskId);
        // Pages of the old session must not come back while the player logs in again.
        if (!prior && GameMgr.Instance is { IsRelogining: true }) return task.taskId;
        (prior ? mPriorLoadTasks : mLoadTasks).Add(task);
        task.Step();
        return task.taskId;
    }

    int One<T>(string? package, string asset, Action<T?>? then, bool prior = false) where T : Asset
    {
        package = NameOf(package);
        var load = new LoadAssetTask(this, package, asset, typeof(T));
        return Start(package, [load], then is null ? null : () => then((T?)load.Asset), prior);
    }

    int Many<T>(string? package, string[]? assets, Action<T?[]>? then) where T : Asset
    {
        package = NameOf(package);
        var loads = Array.ConvertAll(assets ?? [], asset => new LoadAssetTask(this, package, asset, typeof(T)));
        return Start(package, loads, then is null ? null : () => then(Array.ConvertAll(loads, load => (T?)load.Asset)));
    }

    internal static string NameOf(string? package) => string.IsNullOrEmpty(package) ? BuiltInAssets : package.ToLowerInvariant();

    void Admit()
    {
        if (IsUnloadingUnused || mbTryReleaseTask) return;
        while (mProcessingTasks.Count < most && (mPriorLoadTasks.Count > 0 ? mPriorLoadTasks : mLoadTasks) is { Count: > 0 } queue)
        {
            mProcessingTasks.Add(queue[0]);
            queue.RemoveAt(0);
        }
    }

    void StepTasks()
    {
        // Answers may cancel tasks, ask for more or end the manager.
        foreach (var task in mProcessingTasks.ToArray())
        {
            if (!mProcessingTasks.Contains(task)) continue;
            var done = task.Step();
            if (!done && !task.Marked && !(mbTryReleaseTask && task.Loads.Length == 1)) continue;
            mProcessingTasks.Remove(task);
            if (done && !task.Marked && task.Ended is { } ended) Guard(ended);
            task.Dispose();
        }
    }

    /// <summary>Takes back one request; its answer never comes.</summary>
    public void CancelLoadGameObjectAsset(int taskId)
    {
        foreach (var list in (ReadOnlySpan<List<LoaderTask>>)[mLoadTasks, mPriorLoadTasks, mProcessingTasks])
            if (list.Find(task => task.taskId == taskId) is { } task)
            {
                list.Remove(task);
                task.Dispose();
                return;
            }
    }

    /// <summary>Takes back all requests and calls when nothing is under way any more.</summary>
    public void CancelLoadTasks(LevelCallback? cb)
    {
        mbTryReleaseTask = true;
        cancelled = cb is null ? null : () => cb();
        foreach (var task in mProcessingTasks) task.Marked = true;
        DropWishes();
    }

    static void Forget(params ReadOnlySpan<List<LoaderTask>> lists)
    {
        foreach (var list in lists)
        {
            foreach (var task in list) task.Dispose();
            list.Clear();
        }
    }

    void EndCancel()
    {
        if (!mbTryReleaseTask || mProcessingTasks.Count > 0 || mAssetbundleLoadTasks.Count > 0) return;
        mbTryReleaseTask = false;
        var calls = new[] { cancelled, scriptCancelled };
        cancelled = scriptCancelled = null;
        foreach (var call in calls) if (call is not null) Guard(call);
    }

    IEnumerable<LoaderTask> Tasks => mProcessingTasks.Concat(mLoadTasks).Concat(mPriorLoadTasks);

    public bool HasLoaderTask(int taskId) =>
        Tasks.Any(task => task.taskId == taskId) || wishes.Any(wish => wish.Id == taskId && !wish.Done);
    public bool HasInLoaderTask(string package) => Tasks.Any(task => task.Package == package);

    /// <summary>Whether one of these requests is still under way; those found to have ended leave the list.</summary>
    public bool CheckTasksLoading(List<int>? tasks)
    {
        for (var i = (tasks?.Count ?? 0) - 1; i >= 0; i--)
        {
            if (HasLoaderTask(tasks![i])) return true;
            tasks.RemoveAt(i);
        }
        return false;
    }

    public bool IsLoading
    {
        get => mbLoading || Tasks.Any() || wishes.Exists(wish => !wish.Done);
        set => mbLoading = value;
    }
}
