namespace Fenwaith.Game;

/// <summary>The room to which a bot host brings its bots: fills the free slots, and starts the battle as soon as possible.</summary>
internal sealed class HostedRoom(RoomClient client)
{
    private const double MinSecondsBetweenBots = 0.5, MaxSecondsBetweenBots = 4;

    private readonly StartRule _startRule = new(client, isClanWar: false);
    private readonly BotRecruiter _botRecruiter = new(client, BotHostSettings.Current);
    private readonly RoomBots _bots = new(client);
    private double _nextBotTime;

    /// <summary>Whether players wait in the room, and no other host brings bots to them.</summary>
    public bool IsHostNeeded(Room room) => room.OtherPlayers.Count > 0 && _bots.Records.All(_bots.IsOwn);

    public void OnEntered() => _nextBotTime = 0;

    public void Update(Room room, double waitedSeconds)
    {
        if (_startRule.Update(room, waitedSeconds)) _startRule.TryStart(room);
        else if (Clock.Now >= _nextBotTime) AddBot(room);
    }

    /// <summary>Adds one bot at a time, so that joining players find a free slot, until the countdown in their lobby ends.</summary>
    private void AddBot(Room room)
    {
        _botRecruiter.AddBots(room, botCount: 1);
        var freeSlotCount = AppConstant.MaxGamePlayers - room.CountParticipants();
        var secondsLeft = room.GetSecondsToBots();
        var pauseSeconds = secondsLeft / freeSlotCount ?? MaxSecondsBetweenBots;
        _nextBotTime = Clock.Now + Math.Clamp(pauseSeconds, MinSecondsBetweenBots, MaxSecondsBetweenBots);
    }
}
