namespace Fenwaith.Game;

/// <summary>Asks the server every few seconds which friends or clan members are in a battle.</summary>
public sealed class BusyListPolling(PlayerActivity activity)
{
    private const double IntervalSeconds = 10;

    private PlayerListKind? _list;
    private double _nextRequestTime;

    /// <summary>Called in each frame while a list of players is visible.</summary>
    /// <param name="list">The list that is visible. When it changes, the new one is requested immediately.</param>
    public void Update(PlayerListKind list)
    {
        if (list == _list && Clock.Now < _nextRequestTime) return;
        _list = list;
        _nextRequestTime = Clock.Now + IntervalSeconds;
        activity.FetchBusyPlayers(list);
    }
}
