using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The methods with which <see cref="FriendsWorld"/> controls the game of one player. They run inside that game.</summary>
internal static class FriendActions
{
    /// <summary>The number of earlier battles in the player's statistics.</summary>
    private const int PreviousBattles = 20;

    /// <summary>The number of enemies that a newcomer destroyed in these earlier battles.</summary>
    private const int ByNewcomer = 14;

    /// <summary>The number of enemies that a player with some practice destroyed in these earlier battles.</summary>
    private const int ByLearner = 32;

    /// <summary>The number of enemies that a veteran destroyed in these earlier battles.</summary>
    private const int ByVeteran = 52;

    private static GameHost? _game;
    private static ScriptedPlayer? _player;
    private static Skill _skill;
    private static int _id;

    public static void Start((MemoryNet Net, int Port, int Seed, int Tier, char Letter, int Platoon) friend)
    {
        _player = null;
        _game = GameHost.Start(new()
        {
            Seed = friend.Seed,
            Options = new()
            {
                ["server"] = Ports.Address(friend.Port),
                ["vehicle"] = Tanks.All.First(tank => tank.Tier == friend.Tier).GetTankID().ToString(CultureInfo.InvariantCulture),
            },
            Content = WholeGame.Content,
        });
        (_skill, var destroyed) = friend.Letter switch
        {
            'N' => (Skill.Newcomer, ByNewcomer),
            'L' => (Skill.Learner, ByLearner),
            _ => (Skill.Veteran, ByVeteran),
        };
        (UserStats.Instance.Battles, UserStats.Instance.Kills) = (PreviousBattles, destroyed);
        UserStats.Instance.SaveUserStats();
        UserSettings.Instance.PlayerName = $"Friend{friend.Seed}";
        GameNetwork.Net = friend.Net;
        TeamPlay.TeamPlayId = friend.Platoon;
        AppManager.LoadLobbyScene();
    }

    public static void Begin()
    {
        _player = new(_game!, _skill);
        _id = RoomBattle.Battle.GetMyTankController()!.PlayerId;
    }

    public static void Play() => _player?.Play();
    public static void Step(double frame) => _game!.Advance(frame, frame);
    public static void End() => _game!.Dispose();

    public static void Leave()
    {
        if (_player != null) AppManager.LoadMenuScene();
        _player = null;
    }

    public static bool IsFighting() => RoomBattle.IsFighting();
    public static bool IsOnSideA() => RoomBattle.Battle.GetMyTankController()!.isTeamA;
    public static bool IsOver() => GameManager.Instance is not { IsGameOver: false };
    public static bool HasWon() => GameStats.Instance.GameResult == GameResultEnum.Victory;
    public static bool HasLost() => GameStats.Instance.GameResult == GameResultEnum.Defeat;
    public static double Now() => Clock.Now;
    public static int Id() => _id;
    public static int DestroyedBy(int player) => GameStats.Instance.GetPlayerStats(player).Kills;
}
