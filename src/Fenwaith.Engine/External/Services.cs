namespace Fenwaith.Engine;

/// <summary>A product that has been paid for.</summary>
/// <param name="Id">Unique id of this purchase.</param>
public readonly record struct StoreOrder(string Id, string Product);

/// <summary>Sells products for real money.</summary>
public interface IStore
{
    /// <summary>The reason that is reported when the player has cancelled a purchase.</summary>
    const string CancelledReason = "UserCancelled";

    /// <param name="onStarted">Called with an error message, or with an empty string once the store is ready.</param>
    /// <param name="onDelivered">Called for each paid order, and again after each start until the order is finished.</param>
    /// <param name="onFailed">Called with the product and the reason when a purchase fails.</param>
    void Start(IReadOnlyList<string> products, Action<string> onStarted, Action<StoreOrder> onDelivered, Action<string, string> onFailed);
    bool IsReady { get; }

    /// <summary>Returns the price with its currency, or an empty string if the product can't be bought.</summary>
    string GetPriceText(string product);
    void Buy(string product);

    /// <summary>
    /// Marks an order as finished, so that it isn't delivered again. Call this once the product has been saved for the player.
    /// </summary>
    void Finish(StoreOrder order);

    /// <summary>Whether the store can restore permanent purchases.</summary>
    bool CanRestore { get; }

    /// <summary>Delivers all permanent purchases again.</summary>
    /// <param name="callback">Called at the end, with false if the store couldn't be reached.</param>
    void Restore(Action<bool> callback);
}

/// <summary>Shows rewarded videos.</summary>
public interface IVideos
{
    void Start(string gameId);
    bool IsReady(string placement);

    /// <param name="callback">Called with 0 if the video failed, 1 if it was skipped, or 2 if it was watched to the end.</param>
    void Show(string placement, Action<int> callback);
}

/// <summary>Signs players in.</summary>
public interface IPlayerService
{
    void Activate();
    void SignIn(Action<bool, string> callback);
    string UserId { get; }
    string UserName { get; }
}

public interface ISocialNetwork
{
    void Start(Action callback);
    bool IsStarted { get; }
    void SignIn(string permissions, Action<string, bool> callback);
    bool IsSignedIn { get; }
    string UserId { get; }
    void AppActivated();
    void ReportEvent(string name, float value, string item);
    void PostMessage(string path, byte[] picture, string fileName, Action<string> callback);
}

/// <summary>A controller with motion sensors, which the player moves to aim.</summary>
public interface IMotionController
{
    /// <summary>The permission that the player has to grant before the controller can be found.</summary>
    const string Permission = "android.permission.ACCESS_COARSE_LOCATION";

    void Start();
    bool IsConnected { get; }
    float Pitch { get; }
    float Yaw { get; }
    bool IsDown(int key);
}

public interface IPermissions
{
    bool IsGranted(string name);
    void RequestPermission(string name, Action<bool> callback);
}
