namespace Fenwaith.Game;

/// <summary>Tells the social network of purchases, as soon as its service has started.</summary>
public sealed class FacebookAnalytics : Component
{
    private static FacebookAnalytics? _instance;
    private string _eventTemp = "", _paramsTemp = "";

    static FacebookAnalytics() => GameHost.Fresh += static () => _instance = null;

    public static FacebookAnalytics? Instance => _instance = _instance.OrNone() ?? Scenes.Find<FacebookAnalytics>("Manager");

    public void LogFacebookEvent(string eventName, string parameter)
    {
        if (Outside.Social.IsStarted)
        {
            LogFbEvent(eventName, parameter);
            return;
        }
        (_eventTemp, _paramsTemp) = (eventName, parameter); // one waits at most
        Outside.Social.Start(OnInitComplete);
    }

    public void LogFbEvent(string eventName, string parameter)
    {
        Log.Info($"LogFbEvent {eventName} - {parameter}");
        Outside.Social.Event(eventName, 0, parameter);
    }

    public void OnInitComplete()
    {
        Outside.Social.AppActivated();
        LogFbEvent(_eventTemp, _paramsTemp);
    }
}
