namespace Fenwaith.Engine;

/// <summary>
/// Third-party services, such as a store. Services that the program doesn't set are placeholders: they are never ready, and all requests to
/// them fail.
/// </summary>
public static class ExternalServices
{
    private static readonly List<Action> _callbacks = [];

    public static IStore Store { get; set; } = new UnavailableService();
    public static IVideos Videos { get; set; } = new UnavailableService();
    public static IPlayerService Players { get; set; } = new UnavailableService();
    public static ISocialNetwork SocialNetwork { get; set; } = new UnavailableService();
    public static IMotionController MotionController { get; set; } = new UnavailableService();
    public static IPermissions Permissions { get; set; } = new UnavailableService();

    /// <summary>Whether a service is available, and not just a placeholder. Don't offer players features that can only fail.</summary>
    public static bool IsAvailable(object service) => service is not UnavailableService;

    /// <summary>Calls a function in the next frame. All services report results this way, never during the request itself.</summary>
    public static void CallNextFrame(Action callback) => _callbacks.Add(callback);

    internal static void RunCallbacks()
    {
        if (_callbacks.Count == 0) return;
        var callbacks = _callbacks.ToArray();
        _callbacks.Clear();
        foreach (var callback in callbacks)
        {
            try { callback(); }
            catch (Exception error) { Log.Exception(error, "the callback of an external service"); }
        }
    }

    internal static void Reset()
    {
        _callbacks.Clear();
        var placeholder = new UnavailableService();
        (Store, Videos, Players, SocialNetwork, MotionController, Permissions) =
            (placeholder, placeholder, placeholder, placeholder, placeholder, placeholder);
    }

    /// <summary>Placeholder for all services.</summary>
    private sealed class UnavailableService : IStore, IVideos, IPlayerService, ISocialNetwork, IMotionController, IPermissions
    {
        private const string UnavailableReason = "not available";

        private Action<string, string>? _onPurchaseFailed;

        void IStore.Start(
            IReadOnlyList<string> products, Action<string> onStarted, Action<StoreOrder> onDelivered, Action<string, string> onFailed) =>
            _onPurchaseFailed = onFailed;

        bool IStore.IsReady => false;
        string IStore.GetPriceText(string product) => "";

        void IStore.Buy(string product)
        {
            if (_onPurchaseFailed is { } callback) CallNextFrame(() => callback(product, UnavailableReason));
        }

        void IStore.Finish(StoreOrder order) { }
        bool IStore.CanRestore => false;
        void IStore.Restore(Action<bool> callback) => CallNextFrame(() => callback(false));

        void IVideos.Start(string gameId) { }
        bool IVideos.IsReady(string placement) => false;
        void IVideos.Show(string placement, Action<int> callback) => CallNextFrame(() => callback(0));

        void IPlayerService.Activate() { }
        void IPlayerService.SignIn(Action<bool, string> callback) => CallNextFrame(() => callback(false, UnavailableReason));
        string IPlayerService.UserId => "";
        string IPlayerService.UserName => "";

        void ISocialNetwork.Start(Action callback) { }
        bool ISocialNetwork.IsStarted => false;
        void ISocialNetwork.SignIn(string permissions, Action<string, bool> callback) => CallNextFrame(() => callback("", false));
        bool ISocialNetwork.IsSignedIn => false;
        string ISocialNetwork.UserId => "";
        void ISocialNetwork.AppActivated() { }
        void ISocialNetwork.ReportEvent(string name, float value, string item) { }
        void ISocialNetwork.PostMessage(string path, byte[] picture, string fileName, Action<string> callback) =>
            CallNextFrame(() => callback(UnavailableReason));

        void IMotionController.Start() { }
        bool IMotionController.IsConnected => false;
        float IMotionController.Pitch => 0;
        float IMotionController.Yaw => 0;
        bool IMotionController.IsDown(int key) => false;

        bool IPermissions.IsGranted(string name) => false;
        void IPermissions.RequestPermission(string name, Action<bool> callback) => CallNextFrame(() => callback(false));
    }
}
