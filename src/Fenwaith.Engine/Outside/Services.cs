namespace Fenwaith.Engine;

/// <summary>A product that has been paid for.</summary>
/// <param name="Id">Unique to this purchase.</param>
public readonly record struct StoreOrder(string Id, string Product);

/// <summary>Sells products for money.</summary>
public interface IStore
{
    /// <summary>The reason of a failure if the player has cancelled the purchase.</summary>
    const string Cancelled = "UserCancelled";

    /// <param name="started">Gets an error message, or an empty text once the store is ready.</param>
    /// <param name="delivered">Gets each order that was paid for. Until the order is finished, it comes again after each start.</param>
    /// <param name="failed">Gets the product and the reason.</param>
    void Start(IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed);
    bool IsReady { get; }

    /// <summary>The price with its currency, or an empty text if the product can't be bought.</summary>
    string PriceText(string product);
    void Buy(string product);

    /// <summary>Call it once the product has been saved for the player. The order isn't delivered again after that.</summary>
    void Finish(StoreOrder order);

    /// <summary>Whether the store remembers purchases that last, so that they can be restored.</summary>
    bool CanRestore { get; }

    /// <summary>Delivers all purchases that last once more.</summary>
    /// <param name="done">Called at the end, with false if the store couldn't check.</param>
    void Restore(Action<bool> done);
}

/// <summary>Shows rewarded videos.</summary>
public interface IVideos
{
    void Start(string gameId);
    bool IsReady(string placement);

    /// <param name="result">Gets 0 for failed, 1 for skipped, 2 for watched to the end.</param>
    void Show(string placement, Action<int> result);
}

/// <summary>Signs players in.</summary>
public interface IPlayerService
{
    void Activate();
    void SignIn(Action<bool, string> done);
    string UserId { get; }
    string UserName { get; }
}

public interface ISocialNetwork
{
    void Start(Action done);
    bool IsStarted { get; }
    void SignIn(string permissions, Action<string, bool> done);
    bool IsSignedIn { get; }
    string UserId { get; }
    void AppActivated();
    void Event(string name, float value, string item);
    void Post(string path, byte[] picture, string fileName, Action<string> done);
}

/// <summary>A controller that the player aims by moving it.</summary>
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
    void Ask(string name, Action<bool> done);
}
