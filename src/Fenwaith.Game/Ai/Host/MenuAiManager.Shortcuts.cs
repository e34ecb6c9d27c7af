namespace Fenwaith.Game;

// The settings of the bot host, under older names. New code uses BotHostSettings.
public sealed partial class MenuAiManager
{
    public static bool IsActiveAI { get => BotHostSettings.Current.IsActive; set => BotHostSettings.Current.IsActive = value; }
    public static int SelectedTankId
    {
        get => BotHostSettings.Current.SelectedTankId;
        set => BotHostSettings.Current.SelectedTankId = value;
    }
    public static int SelectedWeaponId => Tanks.Get(SelectedTankId).DefaultPrimaryWeapon;
    public static bool IsOnlyOneTankSelected
    {
        get => BotHostSettings.Current.IsOnlyOneTankSelected;
        set => BotHostSettings.Current.IsOnlyOneTankSelected = value;
    }
    public static string PlayerName { get => BotHostSettings.Current.PlayerName; set => BotHostSettings.Current.PlayerName = value; }
    public static int GamesPlayed { get => BotHostSettings.Current.GamesPlayed; set => BotHostSettings.Current.GamesPlayed = value; }
}
