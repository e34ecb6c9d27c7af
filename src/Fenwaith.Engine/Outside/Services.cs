namespace Fenwaith.Engine;

/// <summary>Sells products. One that was paid for but not granted is delivered again.</summary>
public interface IStore
{
    /// <param name="delivered">Answers whether the product was granted.</param>
    void Start(IReadOnlyList<string> products, Action<string> started, Func<string, bool> delivered, Action<string, string> failed);
    bool IsReady { get; }
    string PriceText(string product);
    void Buy(string product);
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
