namespace Fenwaith.Engine;

/// <summary>A product that somebody has paid for.</summary>
/// <param name="Id">Differs from that of any other purchase.</param>
public readonly record struct StoreOrder(string Id, string Product);

/// <summary>Sells products for money.</summary>
public interface IStore
{
    /// <summary>The reason of a failure when the player has thought better of it.</summary>
    const string Cancelled = "UserCancelled";

    /// <param name="started">Gets what went wrong; empty when the store is ready.</param>
    /// <param name="delivered">Gets each order that was paid for, again after each start until it is finished.</param>
    /// <param name="failed">Gets the product and the reason.</param>
    void Start(IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed);
    bool IsReady { get; }

    /// <summary>With its currency; empty for what can't be bought.</summary>
    string PriceText(string product);
    void Buy(string product);

    /// <summary>The player has got it, and no crash can take it from him: it need not be delivered again.</summary>
    void Finish(StoreOrder order);

    /// <summary>Whether it remembers finished orders for things that last.</summary>
    bool CanRestore { get; }

    /// <summary>Delivers those once more.</summary>
    /// <param name="done">Told after the last one whether the store has looked.</param>
    void Restore(Action<bool> done);
}

/// <summary>Shows rewarded videos.</summary>
public interface IVideos
{
    void Start(string gameId);
    bool IsReady(string placement);

    /// <param name="result">Gets 0 failed, 1 skipped, 2 finished.</param>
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

/// <summary>A controller that is aimed by hand.</summary>
public interface IMotionController
{
    /// <summary>What the player has to allow before it can be found.</summary>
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
