namespace Fenwaith.Engine;

/// <summary>Third-party services, such as a store. Placeholders stand in for missing ones, and fail.</summary>
public static class ExternalServices
{
    private static readonly List<Action> _callbacks = [];

    public static IStore Store { get; set; } = new MissingStore();
    public static IVideos Videos { get; set; } = new MissingVideos();
    public static IPlayerService Players { get; set; } = new MissingPlayerService();
    public static ISocialNetwork SocialNetwork { get; set; } = new MissingSocialNetwork();
    public static IMotionController MotionController { get; set; } = new MissingMotionController();
    public static IPermissions Permissions { get; set; } = new MissingPermissions();

    /// <summary>Whether a service is available, and not just a placeholder. Don't offer players features that can only fail.</summary>
    public static bool IsAvailable(object service) => service is not IPlaceholder;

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
        Store = new MissingStore();
        Videos = new MissingVideos();
        Players = new MissingPlayerService();
        SocialNetwork = new MissingSocialNetwork();
        MotionController = new MissingMotionController();
        Permissions = new MissingPermissions();
    }
}
