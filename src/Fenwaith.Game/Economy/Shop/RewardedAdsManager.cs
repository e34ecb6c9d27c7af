namespace Fenwaith.Game;

/// <summary>Offers coins for watching a video after a battle. Also shows the videos that finish an upgrade.</summary>
public sealed class RewardedAdsManager : Component
{
    private const string Placement = "rewardedVideo";
    private const int Skipped = 1, WatchedToTheEnd = 2, MaxClicks = 3;
    private const int FreeCoins = 500, BattleCoinsPercent = 20;
    private const double SecondsToTell = 1;

    public required Node FreeCoinsButton { get; init; }

    /// <summary>Free coins that don't require a video. They are offered first, in the same place on the screen.</summary>
    public required CommercialController Gift { get; init; }

    private static bool _isStarted;

    private int _clicks;

    static RewardedAdsManager() => GameHost.Starting += static () => _isStarted = false;

    public static bool IsReady => ExternalServices.Videos.IsReady(Placement);

    public static void Initialize()
    {
        if (!_isStarted) ExternalServices.Videos.Start(Deployment.VideoAdsId);
        _isStarted = true;
    }

    /// <param name="finished">Called when the player has watched the video to its end, even if the scene has changed since.</param>
    public static void ShowAd(Action finished) => ExternalServices.Videos.Show(Placement, result =>
    {
        FWDebug.Log(result switch
        {
            WatchedToTheEnd => "The ad was successfully shown.",
            Skipped => "The ad was skipped before reaching the end.",
            _ => "The ad failed to be shown.",
        });
        if (result != WatchedToTheEnd) return;
        BackEndManager.Instance?.UploadClickToAds();
        finished();
    });

    public override void Frame()
    {
        var isItsTurn = Gift is { AreRewardsShown: true, FreeCoinsButton.IsOn: false } && _clicks < MaxClicks;
        FreeCoinsButton.IsOn = isItsTurn && IsReady && Preferences.GetInteger("frcoins") == 1;
    }

    public void OnClickFreeCoins()
    {
        _clicks++;
        var coins = GetCoins(GameStats.Instance.GetMyPlayerStats().Coins);
        ShowAd(() =>
        {
            Rewards.Pay(coins, golds: 0, SecondsToTell);
            BackEndManager.Instance?.ChangeUserAccount("ADS Coins", coins);
            PanelCoinsPurchasedDynauUI.Show(Words.ThankYou, Words.VideoWatched, new(Coins: coins));
        });
    }

    /// <param name="ofBattle">Coins earned by fighting, without bonuses for flags and the tier.</param>
    public static int GetCoins(int ofBattle) => (int)MathF.Round(FreeCoins + ofBattle * BattleCoinsPercent / 100f);
}
