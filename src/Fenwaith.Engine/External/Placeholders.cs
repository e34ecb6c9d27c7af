using static Fenwaith.Engine.ExternalServices;

namespace Fenwaith.Engine;

/// <summary>Marks a service that isn't available. All requests to it fail in the next frame.</summary>
internal interface IPlaceholder
{
    const string Reason = "not available";
}

internal sealed class MissingStore : IStore, IPlaceholder
{
    private Action<FailedPurchase>? _onPurchaseFailed;

    public bool IsReady => false;
    public bool CanRestore => false;

    public void Start(
        IReadOnlyList<string> products, Action<string> onStarted, Action<StoreOrder> onDelivered, Action<FailedPurchase> onFailed) =>
        _onPurchaseFailed = onFailed;

    public string GetPriceText(string product) => "";

    public void Buy(string product)
    {
        if (_onPurchaseFailed is { } callback) CallNextFrame(() => callback(new(product, IPlaceholder.Reason)));
    }

    public void Finish(StoreOrder order) { }
    public void Restore(Action<bool> callback) => CallNextFrame(() => callback(false));
}

internal sealed class MissingVideos : IVideos, IPlaceholder
{
    public void Start(string gameId) { }
    public bool IsReady(string placement) => false;
    public void Show(string placement, Action<VideoResult> callback) =>
        CallNextFrame(() => callback(VideoResult.Failed));
}

internal sealed class MissingPlayerService : IPlayerService, IPlaceholder
{
    public string UserId => "";
    public string UserName => "";

    public void Activate() { }
    public void SignIn(Action<SignInResult> callback) =>
        CallNextFrame(() => callback(new(IsSignedIn: false, IPlaceholder.Reason)));
}

internal sealed class MissingSocialNetwork : ISocialNetwork, IPlaceholder
{
    public bool IsStarted => false;
    public bool IsSignedIn => false;
    public string UserId => "";

    public void Start(Action callback) { }
    public void SignIn(string permissions, Action<SignInResult> callback) =>
        CallNextFrame(() => callback(new(IsSignedIn: false)));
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
