namespace Fenwaith.Game;

/// <summary>The bot host's first scene, and what its operator has chosen there for the rest of the run. A normal game never comes here.</summary>
public sealed class MenuAiManager : Component
{
    /// <summary>The option of the command line that makes this game a bot host; what stands after it opens the server's rooms.</summary>
    public const string KeyOption = "host-key";

    static MenuAiManager() => GameHost.Fresh += static () => (IsActiveAI, SelectedTankId, SelectedWeaponId, IsOnlyOneTankSelected, PlayerName, GamesPlayed) = (false, 0, 0, false, "", 0);

    /// <summary>Whether this process fills battles with bots.</summary>
    public static bool IsActiveAI { get; set; }

    /// <summary>The host's own vehicle, whose players it looks for; 0 for one that fits whoever waits.</summary>
    public static int SelectedTankId { get; set; }
    public static int SelectedWeaponId { get; set; }

    /// <summary>All bots drive that vehicle.</summary>
    public static bool IsOnlyOneTankSelected { get; set; }

    /// <summary>A new one in each lobby.</summary>
    public static string PlayerName { get; set; } = "";

    /// <summary>Battles since the start of the program.</summary>
    public static int GamesPlayed { get; set; }

    public override void Created()
    {
        IsActiveAI = true;
        (UserSettings.Instance.IsGameGraphicsLowQuality, UserSettings.Instance.IsVoiceMesagesEnabled) = (true, false);
        Speaker.MasterVolume = 0;
    }

    public override void Started()
    {
        SelectedTankId = ConvertUtils.StringToInt(App.Option("vehicle"));
        AppManager.LoadLobbyAiScene();
    }
}
