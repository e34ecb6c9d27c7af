namespace Fenwaith.Game;

/// <summary>Offers coins for watching a video after a battle. Also shows the videos that finish an upgrade.</summary>
public sealed class RewardedAdsManager : Component
{
    private const string AdPlacementId = "rewardedVideo";

    /// <summary>How often the player can click the button after a battle.</summary>
    private const int MaxClicks = 3;
    private const int MinFreeCoins = 500, BattleCoinsPercent = 20;
    private const double NoticeDelaySeconds = 1;

    private static bool _isStarted;

    public required Node FreeCoinsButton { get; init; }

    /// <summary>Free coins that don't require a video. They are offered first, in the same place on the screen.</summary>
    public required CommercialController GiftOffer { get; init; }

    private int _clickCount;

    static RewardedAdsManager() => GameHost.GameStarting += static () => _isStarted = false;

    public static bool IsReady => ExternalServices.Videos.IsReady(AdPlacementId);

    public static void Initialize()
    {
        if (!_isStarted) ExternalServices.Videos.Start(Deployment.VideoAdsId);
        _isStarted = true;
    }

    /// <param name="onWatched">Called when the player has watched the video to its end, even if the scene has changed since.</param>
    public static void ShowAd(Action onWatched) => ExternalServices.Videos.Show(AdPlacementId, result =>
    {
        Log.Info(result switch
        {
            VideoResult.Watched => "The ad was successfully shown.",
            VideoResult.Skipped => "The ad was skipped before reaching the end.",
            _ => "The ad failed to be shown.",
        });
        if (result != VideoResult.Watched) return;
        BackEndManager.Instance?.Wallet.ReportWatchedAd();
        onWatched();
    });

    public override void OnFrame()
    {
        var isNextOffer = GiftOffer is { AreRewardsShown: true, FreeCoinsButton.IsOn: false };
        FreeCoinsButton.IsOn = isNextOffer && _clickCount < MaxClicks && IsReady && CommercialController.AreFreeCoinsEnabled;
    }

    public void OnClickFreeCoins()
    {
        _clickCount++;
        var coins = GetCoins(GameStats.Instance.GetMyPlayerStats().Coins);
        ShowAd(() =>
        {
            Rewards.PayReward(coins, golds: 0, NoticeDelaySeconds);
            BackEndManager.Instance?.Wallet.ReportPrice("ADS Coins", coins);
            PanelCoinsPurchasedDynauUI.Show(UiText.ThankYou, UiText.VideoReward, new(Coins: coins));
        });
    }

    /// <summary>Returns the reward for a video.</summary>
    /// <param name="battleCoins">Coins earned by fighting, without bonuses for flags and the tier.</param>
    public static int GetCoins(int battleCoins) => (int)MathF.Round(MinFreeCoins + battleCoins * BattleCoinsPercent / 100f);
}
