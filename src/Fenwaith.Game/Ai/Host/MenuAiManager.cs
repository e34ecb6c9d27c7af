namespace Fenwaith.Game;

/// <summary>The bot host's choices. A normal game never sets them.</summary>
public static class MenuAiManager
{
    static MenuAiManager() => GameHost.Fresh += static () => (IsActiveAI, SelectedTankId, SelectedWeaponId) = (false, 0, 0);

    /// <summary>Whether this process fills battles with bots.</summary>
    public static bool IsActiveAI { get; set; }
    public static int SelectedTankId { get; set; }
    public static int SelectedWeaponId { get; set; }
}
