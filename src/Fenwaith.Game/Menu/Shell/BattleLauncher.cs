namespace Fenwaith.Game;

/// <summary>Takes the player from the menu into a battle or the tutorial.</summary>
public static class BattleLauncher
{
    // With fewer battles, players return to the hangar, where they learn how to spend their coins.
    private const int MaxBeginnerBattles = 13;

    private static UserSettings Profile => UserSettings.Instance;

    /// <summary>Whether the results offer the next battle. Beginners, platoons and clans return to the menu instead.</summary>
    public static bool IsNextBattleOffered =>
        !TeamPlay.IsOpenTeamPlay && !TeamPlay.IsBrigadeWar && Profile.LifetimeTotals.CountBattles() >= MaxBeginnerBattles;

    /// <summary>Starts the next battle with the selected vehicle, or tells the player why that isn't possible.</summary>
    public static void StartNextBattle()
    {
        Profile.OwnedVehicles.CompleteUpgrades();
        Profile.OwnedWeapons.CompleteUpgrades();
        Profile.Store.Save();
        var tankId = Profile.SelectedTankId;
        BackEndManager.Instance?.Purchases.UploadVehicleUpgrades(tankId);
        if (EndedSession.WarnIfCannotPlay()) return;
        var hasCannon = new TankUpgrades(tankId).MountedWeapons.CannonId > 0;
        if (hasCannon) StartSoloBattle();
        else MenuMessageWindow.Open()?.Show(SystemMessages.NoWeapon, onYes: ChooseWeapon, onNo: StartSoloBattle);
    }

    /// <summary>Lets the player choose a cannon for the selected vehicle. Its original one is the first on the list.</summary>
    internal static void ChooseWeapon() =>
        UpgradeuUI.Instance?.ShowCannon(Tanks.Get(Profile.SelectedTankId).DefaultCannonId);

    /// <summary>Starts a battle for this player alone, after leaving any platoon or clan war.</summary>
    public static void StartSoloBattle()
    {
        TeamPlay.LeaveTeams();
        LeaveLobbyRoom();
        GameScenes.LoadLobby();
    }

    public static void StartTutorial()
    {
        Profile.IsTutorialFinished = true;
        LeaveLobbyRoom();
        GameConfig.PrepareTutorialSceneForLoading();
        GameNetwork.IsOfflineGame = true;
        GameScenes.LoadTutorial();
    }

    /// <summary>Leaves the platoon and the room that all players in the menu share, or cancels the attempt to join it.</summary>
    private static void LeaveLobbyRoom()
    {
        Social.Instance.Platoon.LeaveForSoloBattle();
        GameNetwork.DisconnectFromServer();
    }
}
