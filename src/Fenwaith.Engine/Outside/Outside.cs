namespace Fenwaith.Engine;

/// <summary>
/// Services of other companies. Each starts as a stand-in that never becomes ready. It doesn't call back when it's started, and answers
/// everything else with a failure in a later frame.
/// </summary>
public static class Outside
{
    private static readonly List<Action> _answers = [];

    public static IStore Store { get; set; } = new Absent();
    public static IVideos Videos { get; set; } = new Absent();
    public static IPlayerService Players { get; set; } = new Absent();
    public static ISocialNetwork Social { get; set; } = new Absent();
    public static IMotionController MotionController { get; set; } = new Absent();
    public static IPermissions Permissions { get; set; } = new Absent();

    /// <summary>Whether a service is more than its stand-in. Don't offer players anything that can only fail.</summary>
    public static bool IsThere(object service) => service is not Absent;

    /// <summary>Calls a function in the next frame. All services answer like this, never within the call.</summary>
    public static void Answer(Action answer) => _answers.Add(answer);

    internal static void Deliver()
    {
        if (_answers.Count == 0) return;
        var answers = _answers.ToArray();
        _answers.Clear();
        foreach (var answer in answers)
        {
            try { answer(); }
            catch (Exception error) { Log.Exception(error, "the callback of an external service"); }
        }
    }

    internal static void Reset()
    {
        _answers.Clear();
        var absent = new Absent();
        (Store, Videos, Players, Social, MotionController, Permissions) = (absent, absent, absent, absent, absent, absent);
    }

    /// <summary>The stand-in for all services.</summary>
    private sealed class Absent : IStore, IVideos, IPlayerService, ISocialNetwork, IMotionController, IPermissions
    {
        private const string Reason = "not available";

        private Action<string, string>? _failed;

        void IStore.Start(
            IReadOnlyList<string> products, Action<string> started, Action<StoreOrder> delivered, Action<string, string> failed) =>
            _failed = failed;

        bool IStore.IsReady => false;
        string IStore.PriceText(string product) => "";

        void IStore.Buy(string product)
        {
            if (_failed is { } failed) Answer(() => failed(product, Reason));
        }

        void IStore.Finish(StoreOrder order) { }
        bool IStore.CanRestore => false;
        void IStore.Restore(Action<bool> done) => Answer(() => done(false));

        void IVideos.Start(string gameId) { }
        bool IVideos.IsReady(string placement) => false;
        void IVideos.Show(string placement, Action<int> result) => Answer(() => result(0));

        void IPlayerService.Activate() { }
        void IPlayerService.SignIn(Action<bool, string> done) => Answer(() => done(false, Reason));
        string IPlayerService.UserId => "";
        string IPlayerService.UserName => "";

        void ISocialNetwork.Start(Action done) { }
        bool ISocialNetwork.IsStarted => false;
        void ISocialNetwork.SignIn(string permissions, Action<string, bool> done) => Answer(() => done("", false));
        bool ISocialNetwork.IsSignedIn => false;
        string ISocialNetwork.UserId => "";
        void ISocialNetwork.AppActivated() { }
        void ISocialNetwork.Event(string name, float value, string item) { }
        void ISocialNetwork.Post(string path, byte[] picture, string fileName, Action<string> done) => Answer(() => done(Reason));

        void IMotionController.Start() { }
        bool IMotionController.IsConnected => false;
        float IMotionController.Pitch => 0;
        float IMotionController.Yaw => 0;
        bool IMotionController.IsDown(int key) => false;

        bool IPermissions.IsGranted(string name) => false;
        void IPermissions.Ask(string name, Action<bool> done) => Answer(() => done(false));
    }
}
