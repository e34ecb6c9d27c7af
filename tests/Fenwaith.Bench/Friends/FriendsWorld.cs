using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>Several complete games that are connected to one server, each with a simulated player.</summary>
internal sealed class FriendsWorld : IDisposable
{
    private const int Port = 7, FramesPerReaction = 3;
    private const double FrameDuration = 1 / 30.0, MaxWaitSeconds = 120;

    private readonly string _skillLetters;
    private readonly MemoryNet _net;
    private readonly RoomServer _server;

    /// <param name="skillLetters">The skill of each player, as one letter per player.</param>
    public FriendsWorld(string skillLetters, int seed, int tier, bool hasPlatoon)
    {
        _skillLetters = skillLetters;
        _net = new(seed) { Delay = 0.04, PacketLoss = 0.01 };
        _server = new(_net.Listen(Port), new() { Accounts = new UncheckedAccounts(), GenerateRoomName = _net.GenerateRoomName });
        Games = [.. skillLetters.Select(static _ => new IsolatedGame())];
        for (var i = 0; i < skillLetters.Length; i++)
            Games[i].Invoke(
                FriendActions.StartGame, (_net, Port, 100 * seed + i, tier, skillLetters[i], Platoon: hasPlatoon && i < 2 ? 1 : 0));
    }

    public IsolatedGame[] Games { get; }

    /// <returns>The skills of both teams, such as "NV-V", and the games of the larger team.</returns>
    public (string LineUp, IsolatedGame[] LargerTeam) StartBattle()
    {
        while (!Array.TrueForAll(Games, static game => game.Evaluate(FriendActions.IsFighting)))
        {
            if (_net.Now > MaxWaitSeconds) throw new TimeoutException("The battle hasn't begun in time.");
            RunFrames();
        }
        foreach (var game in Games) game.Invoke(FriendActions.StartBattle);
        var isInTeamA = Array.ConvertAll(Games, static game => game.Evaluate(FriendActions.IsInTeamA));
        var isTeamALarger = 2 * isInTeamA.Count(static isMember => isMember) >= isInTeamA.Length;
        var lineUp = $"{GetSkillLetters(isTeamALarger)}-{GetSkillLetters(!isTeamALarger)}";
        return (lineUp, [.. Games.Where((_, i) => isInTeamA[i] == isTeamALarger)]);

        string GetSkillLetters(bool isTeamA) => string.Concat(_skillLetters.Where((_, i) => isInTeamA[i] == isTeamA));
    }

    /// <summary>Lets each player react to the battle, and then runs the frames until they react again.</summary>
    public void RunFrames()
    {
        foreach (var game in Games) game.Invoke(FriendActions.ControlPlayer);
        for (var frame = 0; frame < FramesPerReaction; frame++)
        {
            _net.Now += FrameDuration;
            _server.Step(_net.Now);
            foreach (var game in Games) game.Invoke(FriendActions.AdvanceFrame, FrameDuration);
        }
    }

    /// <summary>Returns the number of enemies that each player has destroyed.</summary>
    public int[] GetKills() =>
        Array.ConvertAll(Games, game => Games[^1].Evaluate(FriendActions.GetKills, game.Evaluate(FriendActions.GetPlayerId)));

    public void Dispose()
    {
        foreach (var game in Games)
        {
            game.Invoke(FriendActions.CloseGame);
            game.Dispose();
        }
        _server.Dispose();
    }
}
