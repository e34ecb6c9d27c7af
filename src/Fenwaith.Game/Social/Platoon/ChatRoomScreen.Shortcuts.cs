namespace Fenwaith.Game;

// Other names for the actions of the screen.
public sealed partial class ChatRoomScreen
{
    public const string chatRoomName = RoomName, separatorFriend = FriendSeparator;

    public static ChatRoomScreen? Instance => Registry<ChatRoomScreen>.NewestComponent;

    public void CreateFrendsList(string friendList) => ShowFriends(friendList);
    public void OnClickHelpButton() => ShowHelp(isOn: true);
    public void DeactivateHelpPanel() => ShowHelp(isOn: false);
    public void SetPlatonReady() => ShowReady(isReady: true);
    public void SetPlatonNotReady() => ShowReady(isReady: false);

    public void ActivateTeamPlay()
    {
        Setup();
        TeamPlay.Platoon = (TeamPlay.Platoon ?? new()) with { IsOver = false };
    }

    public void DeActivateTeamPlay()
    {
        if (teamHelpPanel.IsOn) ShowHelp(isOn: false);
        else OnClickBackButton();
    }

    /// <summary>Called with errors from the log while debug output is on. This screen doesn't show them.</summary>
    public void AddChatMessageToList(string message) { }
}
