namespace Fenwaith.Game;

// Text in the lobby, on the battle screen and on the results screen
public static partial class UiText
{
    // Messages while the game connects to a battle
    public static readonly Phrase PreparingBattle = new("Preparing the battle...", "Готовимся к бою...");
    public static readonly Phrase ServerNotResponding = new("The server isn't responding. Trying again...", "Сервер не отвечает. Пробуем ещё раз...");
    public static readonly Phrase ServerRefusedConnection = new("The server refused the connection. Trying again...", "Сервер отклонил подключение. Пробуем ещё раз...");
    public static readonly Phrase PlayingOffline = new("Can't reach the server. You'll fight bots for now.", "Сервер недоступен. Этот бой пройдёт с ботами.");
    public static readonly Phrase ServerHasNoRoom = new("The server can't start this battle. Trying again...", "Не удалось начать бой. Пробуем ещё раз...");
    public static readonly Phrase BattleNotStarted = new("The server couldn't start this battle.", "Не удалось начать бой.");
    public static readonly Phrase WrongEra = new("This battle needs a vehicle from another era.", "Для этого боя нужна машина другой эпохи.");
    public static readonly Phrase AlreadyInBattle = new("You're already in this battle on another computer.", "Вы уже в этом бою с другого компьютера.");
    public static readonly Phrase ClanTeamIsFull = new("Your clan's team is full.", "В отряде вашего клана нет мест.");

    // Text in the lobby
    public static readonly Phrase Battle = new("Battle", "Бой");
    public static readonly Phrase Connecting = new("Connecting...", "Подключаемся...");
    public static readonly Phrase JoiningBattle = new("Looking for a battle...", "Ищем бой...");
    public static readonly Phrase SlowConnection = new("Slow connection", "Плохая связь");
    public static readonly Phrase TeammateMissing = new("{0} isn't here", "Игрока {0} здесь нет");
    public static readonly Phrase FriendsMayBeEnemies = new(
        "Playing with a friend? Form a platoon under Messages to be on the same team.",
        "Играете с другом? Чтобы быть в одной команде, создайте взвод в «Сообщениях».");
    public static readonly Phrase CountOfTotal = new("{0} of {1}", "{0} из {1}");

    // Countdowns in the lobby. The time follows the text.
    public static readonly Phrase BotCountdown = new("Bots will fill empty slots in", "Боты займут свободные места через");
    public static readonly Phrase WarCountdown = new("The battle begins in", "Бой начнётся через");
    public static readonly Phrase TimeUntilFull = new("full in", "заполнится через");

    // Text on the bot host's screen
    public static readonly Phrase BotHost = new("Bot host", "Хост ботов");
    public static readonly Phrase LookingForPlayers = new("Looking for players", "Ищем игроков");
    public static readonly Phrase HostKeyRefused = new("The server rejected the host key. Trying again...", "Сервер не принимает ключ хоста. Пробуем ещё раз...");
    public static readonly Phrase MatchedToPlayers = new("Matched to players", "По уровню игроков");
    public static readonly Phrase NewNameForEachBattle = new("New name each battle", "Новое имя в каждом бою");
    public static readonly Phrase TankId = new("Vehicle ID", "ID машины");
    public static readonly Phrase EnterTankId = new("Enter Tank Id", "Введите ID машины");
    public static readonly Phrase TankIdNotFound = new("Tank Id not found", "ID машины не найден");
    public static readonly Phrase SameVehicleForAllBots = new("Same vehicle for all bots", "Одинаковые машины у ботов");
    public static readonly Phrase BotAccuracy = new("Bot accuracy, % of normal", "Меткость ботов, % от обычной");
    public static readonly Phrase StartsAutomatically = new("Auto-start in {0}", "Автозапуск через {0}");
    public static readonly Phrase BattlesFought = new("Battles so far", "Боёв проведено");

    // Regions of the servers
    public static readonly Phrase Region = new("Region", "Регион");
    public static readonly Phrase Europe = new("Europe", "Европа");
    public static readonly Phrase Asia = new("Asia", "Азия");
    public static readonly Phrase Australia = new("Australia", "Австралия");
    public static readonly Phrase Japan = new("Japan", "Япония");
    public static readonly Phrase UnitedStates = new("United States", "США");

    // Tiers of the enemies in each league
    public static readonly ImmutableArray<Phrase> EnemyTiersByLeague =
    [
        new("Against tier I", "Против машин I уровня"),
        new("Against tiers II and III", "Против машин II и III уровней"),
        new("Against tiers IV to VI", "Против машин IV–VI уровней"),
        new("Against tiers VII to X", "Против машин VII–X уровней"),
    ];

    // The menu during a battle, and problems with the connection
    public static readonly Phrase Menu = new("Menu", "Меню");
    public static readonly Phrase NoConnection = new("No connection", "Нет связи");
    public static readonly Phrase CheckConnection = new("Please check your internet connection and try again.", "Проверьте подключение к интернету и попробуйте ещё раз.");
    public static readonly Phrase Reconnecting = new("Reconnecting...", "Подключаемся снова...");
    public static readonly Phrase BattleIsOver = new("This battle is over.", "Этот бой уже окончен.");
    public static readonly Phrase ConnectionLost = new("The connection to the server was lost.", "Связь с сервером потеряна.");

    // Messages in the centre of the screen, and the state of the player's vehicle
    public static readonly Phrase WaitingForPlayers = new("Waiting for players", "Ждём игроков");
    public static readonly Phrase Enemies = new("Enemies", "Противники");
    public static readonly Phrase Fight = new("Fight!", "В бой!");
    public static readonly Phrase EnemiesDestroyed = new("All enemies destroyed", "Все враги уничтожены");
    public static readonly Phrase TeamDestroyed = new("Your team was destroyed", "Ваша команда уничтожена");
    public static readonly Phrase DestroyThemAll = new("Destroy all enemies", "Уничтожьте всех врагов");
    public static readonly Phrase CaptureTheirFlag = new("Capture the enemy flag", "Захватите вражеский флаг");
    public static readonly Phrase CaptureTheirBase = new("Capture their base, defend yours", "Захватите их базу, защитите свою");
    public static readonly Phrase OnFire = new("On fire", "Горим");
    public static readonly Phrase InLava = new("In lava", "В лаве");
    public static readonly Phrase ShieldUp = new("Shield up", "Щит");

    // Messages about flags and bases
    public static readonly Phrase RecoverOurFlagFirst = new("Get our flag back first", "Сначала верните наш флаг");
    public static readonly Phrase OurFlagIsBack = new("Our flag is back", "Наш флаг на месте");
    public static readonly Phrase OurFlagTaken = new("Enemy has our flag", "Наш флаг у врага");
    public static readonly Phrase TheirFlagTaken = new("We have their flag", "Вражеский флаг у нас");
    public static readonly Phrase BringFlagHome = new("Bring the flag home", "Везите флаг на базу");
    public static readonly Phrase CapturedEnemyFlag = new("Enemy flag captured", "Вражеский флаг захвачен");
    public static readonly Phrase OurFlagIsLost = new("Our flag is lost", "Мы потеряли флаг");
    public static readonly Phrase OurBaseAttacked = new("Our base is under attack", "Враг захватывает нашу базу");
    public static readonly Phrase CapturingTheirBase = new("Capturing the enemy base", "Мы захватываем базу врага");
    public static readonly Phrase CapturedEnemyBase = new("Enemy base captured", "База врага захвачена");
    public static readonly Phrase OurBaseIsLost = new("Our base is lost", "Мы потеряли базу");
    public static readonly Phrase BaseCaptureProgress = new("{0}% captured", "Захвачено {0}%");
    public static readonly Phrase FlagAtBase = new("At base", "На месте");
    public static readonly Phrase FlagBeingTaken = new("Being taken", "Захватывают");
    public static readonly Phrase FlagDropped = new("Dropped", "Брошен");
    public static readonly Phrase StayToTakeFlag = new("Stay here to take the flag", "Стойте здесь, чтобы взять флаг");
    public static readonly Phrase StayToTakeBase = new("Stay here to capture the base", "Стойте здесь, чтобы захватить базу");
    public static readonly Phrase StayToWin = new("Stay here to win", "Стойте здесь, чтобы победить");

    // Units
    public static readonly Phrase KilometresPerHour = new("kph", "км/ч");
    public static readonly Phrase Metres = new("{0} m", "{0} м");
    public static readonly Phrase Milliseconds = new("{0} ms", "{0} мс");

    // Announcer's messages, shown as text
    public static readonly Phrase BattleBegins = new("The battle begins", "Бой начинается");
    public static readonly Phrase EnemyInSight = new("Enemy sighted", "Враг замечен");
    public static readonly Phrase Outnumbered = new("We are outnumbered", "Врагов больше, чем нас");
    public static readonly Phrase RemainingArmour = new("Armor at {0}%", "Броня: {0}%");

    // Messages about destroyed vehicles. {0} and {1} are players. In PlayerJoinedBattle, {1} is a vehicle.
    public static readonly Phrase PlayerDestroyedPlayer = new("{0} destroyed {1}", "{0} уничтожает {1}");
    public static readonly Phrase YouDestroyedPlayer = new("{0} destroyed {1}", "{0} уничтожили {1}");
    public static readonly Phrase PlayerIsOut = new("{0} is out", "{0} вне боя");
    public static readonly Phrase YouAreOut = new("{0} are out", "{0} вне боя");
    public static readonly Phrase PlayerJoinedBattle = new("{0}  {1} joined", "{0}  {1} в бою");
    public static readonly Phrase You = new("You", "Вы");
    public static readonly Phrase YouAsVictim = new("you", "вас");

    // Names of mouse buttons and keys that have no letter
    public static readonly Phrase LeftButton = new("LMB", "ЛКМ");
    public static readonly Phrase RightButton = new("RMB", "ПКМ");
    public static readonly Phrase Wheel = new("Wheel", "Колесо");
    public static readonly Phrase SpaceKey = new("Space", "Пробел");

    // Prompts for leaving a battle early
    public static readonly Phrase LeaveBattle = new("Leave the battle?", "Покинуть бой?");
    public static readonly Phrase LeaveBattleWarning = new("Your team will have to fight on without you.", "Команде придётся сражаться без вас.");
    public static readonly Phrase LostBonusWarning = new("Your team will have to fight on without you, and you'll lose your tier bonus of {0} coins.", "Команде придётся сражаться без вас, а вы потеряете бонус за уровень машины: {0} монет.");
    public static readonly Phrase CantReturnToWar = new("You won't be able to rejoin this war.", "Вернуться на эту войну не получится.");
    public static readonly Phrase StayForVictoryReward = new("Stay to get the victory reward if your team wins.", "Если вы уйдёте, награды за победу не будет.");

    // Text shown after the player's vehicle is destroyed
    public static readonly Phrase NextPlayer = new("Next player", "Другой игрок");
    public static readonly Phrase Leave = new("Leave", "Покинуть бой");
    public static readonly Phrase HoldToLookAround = new("Hold the mouse button to look around", "Чтобы осмотреться, держите кнопку мыши");

    // Quick messages to the team
    public static readonly Phrase Help = new("Help!", "Помогите!");
    public static readonly Phrase Attack = new("Attack!", "В атаку!");
    public static readonly Phrase FollowMe = new("Follow Me!", "За мной!");
    public static readonly Phrase FallBack = new("Fall Back!", "Отступаем!");
    public static readonly Phrase ReturnOurFlag = new("Return our Flag!", "Верните наш флаг!");
    public static readonly Phrase Affirmative = new("Affirmative!", "Так точно!");
    public static readonly Phrase ThanksTeam = new("Thanks Team!", "Спасибо, команда!");
    public static readonly Phrase TurnChatOff = new("Turn chat off", "Выключить чат");
    public static readonly Phrase ChatIsOn = new("Chat is on", "Чат включён");
    public static readonly Phrase ChatIsOff = new("Chat is off", "Чат выключен");

    // Messages about aim assist
    public static readonly Phrase AimAssistIsOn = new("Aim assist is on", "Помощь в прицеливании включена");
    public static readonly Phrase AimAssistIsOff = new("Aim assist is off", "Помощь в прицеливании выключена");
    public static readonly Phrase AimAssistForHeightOnly = new("Vertical auto-aim", "Автоприцел по вертикали");
    public static readonly Phrase AutoAimIsOn = new("Auto-aim is on", "Автоприцел включён");

    // Text on the results screen
    public static readonly Phrase Victory = new("Victory", "Победа");
    public static readonly Phrase Defeat = new("Defeat", "Поражение");
    public static readonly Phrase Draw = new("Draw", "Ничья");
    public static readonly Phrase ResultConnectionLost = new("Connection lost", "Связь потеряна");
    public static readonly Phrase YouLeftBattle = new("You left the battle", "Вы покинули бой");
    public static readonly Phrase YourTeam = new("Your team", "Ваша команда");
    public static readonly Phrase Vehicle = new("Vehicle", "Машина");
    public static readonly Phrase Kills = new("Kills", "Фраги");
    public static readonly Phrase Medals = new("Medals", "Медали");
    public static readonly Phrase Damage = new("Damage", "Урон");
    public static readonly Phrase ExperienceAbbreviation = new("XP", "Опыт");
    public static readonly Phrase ExperienceAmount = new("{0} XP", "{0} опыта");
    public static readonly Phrase Coins = new("Coins", "Монеты");
    public static readonly Phrase Gold = new("Gold", "Золото");
    public static readonly Phrase NextBattle = new("Next battle", "Следующий бой");
    public static readonly Phrase WithPremium = new("With premium", "С премиумом");
    public static readonly Phrase WithoutPremium = new("Standard", "Без премиума");
    public static readonly Phrase LevelNumber = new("Level {0}", "Уровень {0}");
    public static readonly Phrase NewLevel = new("New level", "Новый уровень");
    public static readonly Phrase NextLevelReward = new("Next level bonus: {0} coins", "За новый уровень: {0} монет");
    public static readonly Phrase Bonus = new("Bonus", "Бонус");
    public static readonly Phrase TierBonus = new("Tier {0} bonus", "Бонус за машину {0} уровня");
    public static readonly Phrase FlagBonus = new("Flag bonus", "Бонус за флаг");
    public static readonly Phrase BaseBonus = new("Base bonus", "Бонус за базу");

    // Medals
    public static readonly Phrase Executioner = new("Executioner", "Палач");
    public static readonly Phrase DroneKiller = new("Drone killer", "Гроза дронов");
    public static readonly Phrase AceGunner = new("Ace gunner", "Меткий стрелок");
    public static readonly Phrase Defender = new("Defender", "Защитник");

    // Offers after the battle results
    public static readonly Phrase Gift = new("Gift", "Подарок");
    public static readonly Phrase GiftDescription = new("For your next battles:", "На следующие бои:");
    public static readonly Phrase MaybeLater = new("Maybe later", "Может быть, позже");
    public static readonly Phrase NoThanks = new("No, thanks", "Нет, спасибо");
    public static readonly Phrase DoYouLikeIt = new("Do you like the game?", "Вам нравится игра?");
    public static readonly Phrase RatingHelpsOthers = new("Your rating helps others find the game.", "Ваша оценка поможет другим найти игру.");
    public static readonly Phrase RateGame = new("Rate it", "Оценить");
    public static readonly Phrase RatingReward = new("Here's your reward for rating the game:", "Ваша награда за оценку игры:");
    public static readonly Phrase MeetPlayers = new("Meet other players", "Познакомьтесь с игроками");
    public static readonly Phrase MeetPlayersDescription = new("Share tips and find teammates.", "Делитесь советами и находите напарников.");
}
