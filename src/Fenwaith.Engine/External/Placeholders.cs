using static Fenwaith.Engine.ExternalServices;

namespace Fenwaith.Engine;

/// <summary>Marks a service that isn't available. It is never ready, and all requests to it fail in the next frame.</summary>
internal interface IPlaceholder
{
    const string Reason = "not available";
}

internal sealed class MissingStore : IStore, IPlaceholder
{
    private Action<string, string>? _onPurchaseFailed;

    public bool IsReady => false;
    public bool CanRestore => false;

    public void Start(
        IReadOnlyList<string> products, Action<string> onStarted, Action<StoreOrder> onDelivered, Action<string, string> onFailed) =>
        _onPurchaseFailed = onFailed;

    public string GetPriceText(string product) => "";

    public void Buy(string product)
    {
        if (_onPurchaseFailed is { } callback) CallNextFrame(() => callback(product, IPlaceholder.Reason));
    }

    public void Finish(StoreOrder order) { }
    public void Restore(Action<bool> callback) => CallNextFrame(() => callback(false));
}

internal sealed class MissingVideos : IVideos, IPlaceholder
{
    public void Start(string gameId) { }
    public bool IsReady(string placement) => false;
    public void Show(string placement, Action<int> callback) => CallNextFrame(() => callback(0));
}

internal sealed class MissingPlayerService : IPlayerService, IPlaceholder
{
    public string UserId => "";
    public string UserName => "";

    public void Activate() { }
    public void SignIn(Action<bool, string> callback) => CallNextFrame(() => callback(false, IPlaceholder.Reason));
}

internal sealed class MissingSocialNetwork : ISocialNetwork, IPlaceholder
{
    public bool IsStarted => false;
    public bool IsSignedIn => false;
    public string UserId => "";

    public void Start(Action callback) { }
    public void SignIn(string permissions, Action<string, bool> callback) => CallNextFrame(() => callback("", false));
    public void AppActivated() { }
    public void ReportEvent(string name, float value, string item) { }
    public void PostMessage(string path, byte[] picture, string fileName, Action<string> callback) =>
        CallNextFrame(() => callback(IPlaceholder.Reason));
}

internal sealed class MissingMotionController : IMotionController, IPlaceholder
{
    public bool IsConnected => false;
    public float Pitch => 0;
    public float Yaw => 0;

    public void Start() { }
    public bool IsDown(int key) => false;
}

internal sealed class MissingPermissions : IPermissions, IPlaceholder
{
    public bool IsGranted(string name) => false;
    public void RequestPermission(string name, Action<bool> callback) => CallNextFrame(() => callback(false));
}
