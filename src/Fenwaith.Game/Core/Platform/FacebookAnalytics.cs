namespace Fenwaith.Game;

/// <summary>Reports purchases to the social network, once its service has started.</summary>
public sealed class FacebookAnalytics : Component, IRegistered
{
    // The event to report once the service has started
    private string _pendingEvent = "", _pendingParameter = "";

    public static FacebookAnalytics? Instance => Registry<FacebookAnalytics>.NewestComponent;

    /// <summary>Reports an event. If the service hasn't started yet, starts it first.</summary>
    public void LogFacebookEvent(string eventName, string parameter)
    {
        if (ExternalServices.SocialNetwork.IsStarted)
        {
            LogFbEvent(eventName, parameter);
            return;
        }
        _pendingEvent = eventName; // only the latest event is kept
        _pendingParameter = parameter;
        ExternalServices.SocialNetwork.Start(OnInitComplete);
    }

    /// <summary>Reports an event to the service, which must have started.</summary>
    public void LogFbEvent(string eventName, string parameter)
    {
        Log.Info($"LogFbEvent {eventName} - {parameter}");
        ExternalServices.SocialNetwork.ReportEvent(eventName, 0, parameter);
    }

    public void OnInitComplete()
    {
        ExternalServices.SocialNetwork.AppActivated();
        LogFbEvent(_pendingEvent, _pendingParameter);
    }
}
