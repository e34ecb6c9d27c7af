using Fenwaith.Net;

namespace Fenwaith.Game;

// Objects that exist on every client in the room: spawns vehicles, and creates the nodes for what any client has spawned.
public static partial class GameNetwork
{
    /// <summary>Removes the networked objects of an earlier battle, on this client only.</summary>
    public static void PreviousGameCleanUp()
    {
        Log.Info("CleanUp Previous Game");
        foreach (var view in Client.Objects) (view.UserData as Node)?.Destroy();
        Client.ForgetObjects();
    }

    /// <summary>Spawns a vehicle for everyone in the room.</summary>
    public static Node? InstantiateTank(GCPlayer player, Vector3 position, Quaternion rotation)
    {
        var isBot = GameConfig.AiPlayers.Contains(player);
        var record = new TankNetDto
        {
            NickName = isBot ? player.NickName : UserSettings.Instance.CreateClanNick(player.NickName), // bots have no clan
            PlayerId = player.ID,
            TankId = player.TankId,
            WeaponId = player.WeaponId,
            IsTeamA = player.IsTeamA,
            IsPlatinum = player.IsPlatinum,
            PlayerOrderInTeam = player.OrderInTeam,
        };
        if (isBot) EquipBotVehicle(record);
        else EquipPlayerVehicle(record);
        var templatePath = TankManager.Instance.ResolveTankResourcePathById(player.TankId);
        var hitPoints = record.CurrentTankSettings.shieldHP;
        return Client.Instantiate(templatePath, position, rotation, record.Serialize(), record.PlayerId, hitPoints)?.UserData as Node;
    }

    /// <summary>Fills in the player's upgraded settings, and the boosters for this battle.</summary>
    private static void EquipPlayerVehicle(TankNetDto record)
    {
        var boosters = new BoosterManagerUUI(record.TankId);
        record.CurrentTankSettings = boosters.ApplyBoosters(TankManager.Instance.GetCurrentTankSettingsById(record.TankId));
        var weapons = WeaponManager.Instance;
        if (record.WeaponId > 0)
        {
            var cannon = weapons.GetCurrentWeaponSettingsById(record.WeaponId);
            record.CurrentWeaponSettings = boosters.ApplyWeaponBoosters(cannon);
        }
        var launcherId = new TankUpgrades(record.TankId).WeaponSecondaryID;
        if (launcherId > 0) record.CurrentRocketSettings = weapons.GetCurrentWeaponSettingsById(launcherId);
    }

    /// <summary>
    /// Fills in the stock settings of the bot's vehicle and weapons. Bots get no upgrades or boosters, because players wouldn't pay for
    /// advantages that their enemies have too.
    /// </summary>
    internal static void EquipBotVehicle(TankNetDto record)
    {
        var settings = TankManager.Instance.GetBotSettings(record.TankId);
        // Another client chose the bot's vehicle, which may not exist. The server rejects vehicles with too few hit points, and the bot
        // would then exist on this client only.
        var tier = PlayerNames.GetVehicleTier(GameConfig.startingList?[record.PlayerId] ?? "");
        record.CurrentTankSettings = settings with { shieldHP = Math.Max(settings.shieldHP, BattleLevel.GetMinBotHitPoints(tier)) };
        record.CurrentWeaponSettings = WeaponManager.Instance.GetWeaponSettings(record.WeaponId, level: 0);
        var launcherId = TankManager.Instance.GetDefaultSecondaryWeapon(record.TankId);
        record.CurrentRocketSettings = WeaponManager.Instance.GetWeaponSettings(launcherId, level: 0);
    }

    /// <summary>Creates the node for an object that a client has spawned in the room.</summary>
    private static void CreateNode(NetView view)
    {
        var record = GameConfig.startingList == null ? null : TankNetwork.ReadRecord(view);
        var templatePath = record == null ? view.Path : TankManager.Instance.ResolveTankResourcePathById(record.TankId);
        if ((Library.Find<Template>(templatePath) ?? Library.Find<Template>(Tanks.Mosquito.TemplatePath)) is not { } template)
        {
            Log.Error($"There is no template \"{view.Path}\" for an object that {view.Owner} created.");
            return;
        }
        var node = template.Instantiate(view.Position, view.Rotation);
        view.UserData = node;
        List<INetObject> netObjects = [];
        node.GetBelow(netObjects);
        foreach (var netObject in netObjects)
        {
            view.AddBehaviour(netObject);
            netObject.OnAttachedToView(view);
        }
    }
}
