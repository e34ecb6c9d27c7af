using Fenwaith.Game;
using Fenwaith.Net;

namespace Fenwaith.Tests;

/// <summary>The methods with which <see cref="FriendsWorld"/> controls the game of one player. They run inside that game.</summary>
internal static class FriendActions
{
    /// <summary>The number of earlier battles in the player's statistics.</summary>
    private const int PreviousBattles = 20;

    /// <summary>The number of enemies that a newcomer destroyed in these earlier battles.</summary>
    private const int NewcomerKills = 14;

    /// <summary>The number of enemies that a player with some practice destroyed in these earlier battles.</summary>
    private const int LearnerKills = 32;

    /// <summary>The number of enemies that a veteran destroyed in these earlier battles.</summary>
    private const int VeteranKills = 52;

    private static GameHost? _game;
    private static ScriptedPlayer? _player;
    private static Skill _skill;
    private static int _playerId;

    public static void StartGame((MemoryNet Net, int Port, int Seed, int Tier, char SkillLetter, int PlatoonId) gameSettings)
    {
        _player = null;
        _game = GameHost.Start(new()
        {
            Seed = gameSettings.Seed,
            Options = new()
            {
                ["server"] = Ports.GetAddress(gameSettings.Port),
                ["vehicle"] = Tanks.All.First(tank => tank.Tier == gameSettings.Tier).GetTankID().ToString(CultureInfo.InvariantCulture),
            },
            Assemblies = GameAssemblies.Content,
        });
        (_skill, var kills) = gameSettings.SkillLetter switch
        {
            'N' => (Skill.NewPlayer, NewcomerKills),
            'L' => (Skill.Learner, LearnerKills),
            _ => (Skill.Veteran, VeteranKills),
        };
        (UserStats.Instance.Battles, UserStats.Instance.Kills) = (PreviousBattles, kills);
        UserStats.Instance.SaveUserStats();
        UserSettings.Instance.PlayerName = $"Friend{gameSettings.Seed}";
        GameNetwork.Net = gameSettings.Net;
        if (gameSettings.PlatoonId != 0) TeamPlay.Platoon = new() { Id = gameSettings.PlatoonId };
        GameScenes.LoadLobby();
    }

    public static void StartBattle()
    {
        _player = new(_game!, _skill);
        _playerId = RoomBattle.Battle.Vehicles.Own!.PlayerId;
    }

    public static void ControlPlayer() => _player?.Play();
    public static void AdvanceFrame(double frameDuration) => _game!.Advance(frameDuration, frameDuration);
    public static void CloseGame() => _game!.Dispose();

    public static void LeaveBattle()
    {
        if (_player != null) GameScenes.LoadMenu();
        _player = null;
    }

    public static bool IsFighting() => RoomBattle.IsFighting();
    public static bool IsInTeamA() => RoomBattle.Battle.Vehicles.Own!.isTeamA;
    public static bool IsOver() => GameManager.Instance is not { IsGameOver: false };
    public static bool HasWon() => GameStats.Instance.GameResult == GameResultEnum.Victory;
    public static bool HasLost() => GameStats.Instance.GameResult == GameResultEnum.Defeat;
    public static double GetTime() => Clock.Now;
    public static int GetPlayerId() => _playerId;
    public static int GetKills(int playerId) => GameStats.Instance.GetPlayerStats(playerId).Kills;
}
