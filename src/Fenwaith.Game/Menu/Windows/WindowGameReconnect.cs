namespace Fenwaith.Game;

/// <summary>Shown while the game looks for its way back into the battle.</summary>
public sealed class WindowGameReconnect : Component
{
    private static WindowGameReconnect? _instance;

    static WindowGameReconnect() => GameHost.Fresh += static () => _instance = null;

    /// <summary>None before it was first shown.</summary>
    public static WindowGameReconnect? Instance => _instance.OrNone();

    public required Label Message { get; init; }

    private string _search = "";

    public override void Created() => (_instance, _search) = (this, Message.Text);

    /// <summary>Called whenever it is shown.</summary>
    public void Reset() => Message.Text = _search;

    /// <summary>The battle went on to its end without this player.</summary>
    public void GameDoesNotExist() => Message.Text = Words.BattleIsOver;

    public void OnClickQuit()
    {
        WindowManager.HideWindowGameReconnect();
        GameManager.Instance?.UserQuitTheGame();
    }
}
