namespace Fenwaith.Game;

/// <summary>Shown while the game looks for its way back into the battle.</summary>
public sealed class WindowGameReconnect : Component, IKnown
{
    /// <summary>None before it was first shown.</summary>
    public static WindowGameReconnect? Instance => Known<WindowGameReconnect>.One;

    public required Label Message { get; init; }

    private string _search = "";

    public override void Created() => _search = Message.Text;

    /// <summary>Called whenever it is shown.</summary>
    public void Reset() => Message.Text = _search;

    /// <summary>The battle went on to its end without this player.</summary>
    public void GameDoesNotExist() => Message.Text = Words.BattleIsOver;

    public void ConnectionIsLost() => Message.Text = Words.LostConnection;

    public void OnClickQuit()
    {
        WindowManager.HideWindowGameReconnect();
        GameManager.Instance?.LeaveLostBattle();
    }
}
