namespace Fenwaith.Game;

/// <summary>Reports purchases to the social network, once its service has started.</summary>
public sealed class FacebookAnalytics : Component, IKnown
{
    private string _eventTemp = "", _paramsTemp = "";

    public static FacebookAnalytics? Instance => Known<FacebookAnalytics>.One;

    public void LogFacebookEvent(string eventName, string parameter)
    {
        if (Outside.Social.IsStarted)
        {
            LogFbEvent(eventName, parameter);
            return;
        }
        _eventTemp = eventName; // only the latest event is kept
        _paramsTemp = parameter;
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
