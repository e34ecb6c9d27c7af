namespace Fenwaith.Game;

/// <summary>App stores that can offer the game. The server identifies them by number.</summary>
public enum MarketId { GooglePlay, Mobiroo, iOS, Amazon, Samsung }

/// <summary>The app store that this build is for. It determines account IDs, and where players update and rate the game.</summary>
/// <param name="AccountIdPrefix">Prefix of the IDs of accounts created through this store. It must never change,
/// because the server stores these IDs.</param>
public sealed record Market(MarketId Id, string AccountIdPrefix)
{
    public static readonly ImmutableArray<Market> All =
    [
        new(MarketId.GooglePlay, LinkedAccount.GoogleIdPrefix),
        new(MarketId.Mobiroo, ""),
        new(MarketId.iOS, "i+"),
        new(MarketId.Amazon, "a+"),
        new(MarketId.Samsung, "s+"),
    ];

    static Market() => GameHost.GameStarting += static () => Instance = Create();

    public static Market Instance { get; private set; } = Create();

    public static Market Create() => All[(int)MarketId.GooglePlay] with
    {
        UpdateAppUrl = AppSettings.Current.DownloadAddress,
        RateAppUrl = Deployment.RatingAddress,
    };

    /// <summary>Address where players can download updates. A server can replace it with the address of a compatible version.</summary>
    public string UpdateAppUrl { get; set; } = "";
    public string RateAppUrl { get; init; } = "";

    public int IdToInt => (int)Id;
    public bool IsUpdateAppUrl => UpdateAppUrl != "";
    public bool IsRateAppUrl => RateAppUrl != "";

    /// <summary>Whether to check for new versions, which is only useful if players can download them.</summary>
    public bool IsSupportedUpdateCheck() => IsUpdateAppUrl;

    public string GetAccountId(string id) => AccountIdPrefix + StringUtils.StringXorCrypt(id);
}
