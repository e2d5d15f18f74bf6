using Velmora.Engine;
using Velmora.Game;
using Velmora.Tables;

namespace Velmora.Tests;

/// <summary>A world with the player's data but without login, pages or scripts.</summary>
public class TestGame : IDisposable
{
    protected World World { get; }
    protected LocalPlayerInfoData Player => GameMgr.Player;

    readonly string folder = Path.Combine(Path.GetTempPath(), Path.GetRandomFileName());

    protected TestGame(Platform? platform = null)
    {
        World = new(platform ?? new() { Folders = new(folder, AppContext.BaseDirectory) });
        // Switched off, it is there for everybody but does not start the game.
        new Node("Game").Add<GameMgr>().Enabled = false;
        GameMgr.Instance.Init();
    }

    protected void Frames(int count = 1) { while (count-- > 0) World.Step(1 / 30d); }

    public virtual void Dispose()
    {
        GameMgr.Instance.QuitGame();
        World.Dispose();
        Statics.PutBack();
        if (Directory.Exists(folder)) Directory.Delete(folder, recursive: true);
        GC.SuppressFinalize(this);
    }
}
