namespace Fenwaith.Game;

/// <summary>The past and future wars of the player's clan, as the server last sent them.</summary>
public sealed class WarSchedule(Messenger messenger, PlayerClan clan, ChatNotices notices)
{
    /// <summary>How many seconds before a clan war its team can first be chosen.</summary>
    private const double TeamChoiceSeconds = 3600;
    private const int MaxFinishedWars = 5;

    private readonly WarNews _news = new(messenger, notices);

    /// <summary>Raised when the server has sent the result of a war.</summary>
    public event Action? WarEnded;

    /// <summary>The clan's future wars, earliest first, followed by finished ones, latest first.</summary>
    public IReadOnlyList<ClanWar> All { get; private set; } = [];

    public ServerClock ServerClock { get; } = new();

    /// <summary>The clan war that begins within the hour or has just begun, or null if there is none. Its team can be chosen.</summary>
    public ClanWar? CurrentWar => All.FirstOrDefault(static war => war.IsOpen && war.SecondsLeft < TeamChoiceSeconds);

    /// <summary>The clan war that has no result yet. Until it has one, the clan can't start another war.</summary>
    public ClanWar? UndecidedWar => All.FirstOrDefault(static war => war.Result == null);

    public void LoadServerTime() => messenger.Server?.ClanWars.FetchServerTime(reply =>
    {
        if (BrigadeWar.ParseTime(reply) is { } time) ServerClock.Set(time);
    });

    public void Load() => messenger.Server?.ClanWars.FetchWar(Receive);

    /// <param name="reply">The server's reply, with one record for each war.</param>
    public void Receive(string reply)
    {
        if (reply == Replies.WrongSender) return; // the account is in use on another device, so the reply contains no wars
        var wars = Records.Read(reply, fields => BrigadeWar.Read(fields, clan.Tag, ServerClock));
        _news.ReportCancelledWar(All, wars);
        if (_news.ReportResults(All, wars)) WarEnded?.Invoke();
        var openWars = wars.Where(static war => war.IsOpen).OrderBy(static war => war.StartTime);
        var finishedWars = wars.Where(static war => !war.IsOpen).OrderByDescending(static war => war.StartTime).Take(MaxFinishedWars);
        All = [.. openWars, .. finishedWars];
    }

    /// <summary>Makes the next opponent's clan update its list of wars, because the player's clan has been disbanded.</summary>
    public void NotifyNextOpponent()
    {
        var nextWar = All.FirstOrDefault(static war => war.IsOpen);
        if (nextWar?.EnemyTag is not { } tag) return;
        messenger.Server?.Clans.Find(tag, clans =>
        {
            var opponents = clans.FirstOrDefault(foundClan => foundClan.Tag == tag)?.Users ?? [];
            foreach (var user in opponents) messenger.Call(LobbyCalls.WarsChanged, "", user.UserNick);
        });
    }

    public void Clear() => All = [];
}

/// <summary>The current time according to the server, because this computer's clock may be wrong.</summary>
public sealed class ServerClock
{
    private TimeSpan _offset;

    public DateTime Now => Clock.Utc + _offset;

    public void Set(DateTime serverTime) => _offset = serverTime - Clock.Utc;
}
