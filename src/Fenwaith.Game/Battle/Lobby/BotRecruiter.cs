using Fenwaith.Net;

namespace Fenwaith.Game;

/// <summary>Finds bots for the places in a battle that no player has taken.</summary>
internal static class BotRecruiter
{
    /// <summary>How many tiers bots may be below and above a player's vehicle, so that beginners don't meet much stronger ones.</summary>
    private const int TiersBelow = 2, TiersAbove = 1;

    /// <summary>Seconds to wait for another client's remaining bots. A bot host adds its last ones within 6 seconds.</summary>
    private const double MaxDelaySeconds = 8;

    public static void FillFreePlaces(Room room)
    {
        var hasBots = room[GameNetwork.RoomParam_IsAiPlayer].Int != 0;
        var isOverdue = GameNetwork.SecondsToBots(room) < -MaxDelaySeconds;
        if (hasBots && !isOverdue && !GameNetwork.LobbyAiPlayers.Any(GameNetwork.IsOwnBot)) return; // another client adds them
        Take(room, GameNetwork.MaxGamePlayers - GameNetwork.RoomPlayerCount);
    }

    /// <summary>Adds bots. Each is matched to one of the players in turn, so that they suit all of them.</summary>
    public static void Take(Room room, int places)
    {
        var drivers = MenuAiManager.IsActiveAI ? room.Others : room.Players;
        var players = drivers.Where(static player => !GameNetwork.IsFromMenu(player.Name)).ToArray();
        if (players.Length == 0) return; // their vehicles aren't known yet
        var before = GameNetwork.LobbyAiPlayerCount;
        var bots = new string[places];
        for (var i = 0; i < bots.Length; i++)
        {
            var tank = MenuAiManager.OnlyTank ?? VehicleFor(players[(before + i) % players.Length], room);
            Library.Prepare(tank.TemplatePath);
            bots[i] = GameNetwork.BuildAiPlayerName(new UserName().CreateNickAI(), tank.GetTankID(), CannonFor(tank));
        }
        GameNetwork.SetRoomAiPlayers(room, bots);
    }

    /// <summary>
    /// A bot's vehicle that suits this player, as an enemy and on the same side. Players who have just come from the menu haven't reported
    /// their vehicle yet.
    /// </summary>
    /// <param name="room">Its level limits the tier, because the server rejects stronger bots, whatever vehicle the player claims to
    /// have.</param>
    public static Tank VehicleFor(Player player, Room room)
    {
        if (GameNetwork.IsFromMenu(player.Name)) return VehicleFor(tier: 0);
        var vehicle = GameNetwork.DepackTankIdFromNetPlayerName(player.Name);
        var level = BattleLevel.Of(room[GameNetwork.RoomParam_MatchMakingId].Int);
        return VehicleFor(TankManager.Instance.ResolveTierById(vehicle), level.MaxTier);
    }

    public static Tank VehicleFor(int tier, int lastTier = int.MaxValue)
    {
        var lowest = Math.Min(tier - TiersBelow, lastTier);
        var highest = Math.Min(tier + TiersAbove, lastTier);
        var fitting = Tanks.ForPlayers.Where(tank => !tank.IsAceTank && tank.Tier >= lowest && tank.Tier <= highest).ToArray();
        return fitting[Dice.NextInteger(0, fitting.Length)];
    }

    /// <summary>
    /// A random cannon, often that of another vehicle, because players exchange theirs too. It's never of a higher tier, so that beginners
    /// don't meet stronger ones.
    /// </summary>
    public static int CannonFor(Tank tank)
    {
        var cannons = WeaponManager.Instance.GetPrimaryWeaponTierIDList(tank.Tier);
        return cannons[Dice.NextInteger(0, cannons.Count)];
    }
}
