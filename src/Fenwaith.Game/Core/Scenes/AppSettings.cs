using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Settings of the game that a development build or a test may change. Each start of the game restores the original values.</summary>
internal sealed class AppSettings
{
    static AppSettings() => GameHost.GameStarting += static () => Current = new();

    public static AppSettings Current { get; private set; } = new();

    public string AppId { get; set; } = "com.fenwaith.game";

    /// <summary>Address from which players can download the game.</summary>
    public string DownloadAddress { get; set; } = Deployment.WebAddress + "/apk/latest.php";

    /// <summary>Whether the player may choose the era.</summary>
    public bool HasEraSelector { get; set; }
    public EnumEra DefaultEra { get; set; } = EnumEra.ww2;

    /// <summary>A video ad can finish an upgrade once no more than this percentage of its time is left.</summary>
    public int MaxAdUpgradePercent { get; set; } = 5;

    /// <summary>Coins that every player gets once, together with the news.</summary>
    public int BonusCoins { get; set; }

    public string MainMenuScene { get; set; } = AppConstant.SceneMenu;
    public string DownloadScene { get; set; } = "SceneObbLoader";

    /// <summary>Scenes of the battle maps, in the order of <see cref="Maps.All"/>.</summary>
    public string[] BattleScenes { get; set; } = [.. Maps.All.Select(static map => map.Scene)];
}
