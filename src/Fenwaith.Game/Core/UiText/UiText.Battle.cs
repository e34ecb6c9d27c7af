namespace Fenwaith.Game;

// Text in the lobby, on the battle screen and on the results screen
public static partial class UiText
{
    public static readonly Phrase PreparingBattle = new("Preparing the battle...",    "Готовим бой...");
    public static readonly Phrase ServerNotResponding = new("The server isn't answering. Trying again...", "Сервер не отвечает. Пробуем ещё раз...");
    public static readonly Phrase ServerRefusedConnection = new("The server won't let us in. Trying again...", "Сервер нас не пускает. Пробуем ещё раз...");
    public static readonly Phrase PlayingOffline  = new("Can't reach the server. You'll fight bots for now.", "Сервер недоступен. Пока вы сражаетесь с ботами.");
    public static readonly Phrase ServerHasNoRoom = new("The server can't start this battle. Trying again...", "Сервер не может начать этот бой. Пробуем ещё раз...");
    public static readonly Phrase WrongEra        = new("This battle needs a vehicle from another era.", "Для этого боя нужна машина другой эпохи.");
    public static readonly Phrase AlreadyInBattle = new("You're already in this battle on another computer.", "Вы уже в этом бою на другом компьютере.");
    public static readonly Phrase ClanTeamIsFull  = new("Your clan's team is full.",  "В отряде вашего клана нет мест.");

    // Text in the lobby
    public static readonly Phrase Battle          = new("Battle",                     "Бой");
    public static readonly Phrase Connecting      = new("Connecting...",              "Подключаемся...");
    public static readonly Phrase JoiningBattle   = new("Looking for a battle...",    "Ищем бой...");
    public static readonly Phrase SlowConnection  = new("Slow connection",            "Медленная связь");
    public static readonly Phrase TeammateMissing = new("{0} is not here",            "Игрока {0} здесь нет");
    public static readonly Phrase FriendsMayBeEnemies = new("Friends without a platoon may fight each other. Form one under Messages.",
                                                            "Без взвода друзья могут попасть в разные команды. Соберите его в «Сообщениях».");
    public static readonly Phrase CountOfTotal    = new("{0} of {1}",                 "{0} из {1}");
    public static readonly Phrase BotCountdown    = new("Bots fill the free places in", "Боты займут свободные места через");
    public static readonly Phrase WarCountdown    = new("The battle begins in",       "Бой начнётся через");

    // Text on the bot host's screen
    public static readonly Phrase BotHost         = new("Bot host",                   "Хост ботов");
    public static readonly Phrase LookingForPlayers = new("Looking for players",      "Ищем игроков");
    public static readonly Phrase HostKeyRefused  = new("The server doesn't accept this host key. Trying again...", "Сервер не принимает этот ключ. Пробуем ещё раз...");
    public static readonly Phrase MatchedToPlayers = new("Matched to players",        "Под игроков");
    public static readonly Phrase NewNameForEachBattle = new("A new one each battle", "Каждый бой новое");
    public static readonly Phrase TankId          = new("Vehicle ID",                 "ID машины");
    public static readonly Phrase EnterTankId     = new("Enter Tank Id",              "Введите ID машины");
    public static readonly Phrase TankIdNotFound  = new("Tank Id not found",          "ID машины не найден");
    public static readonly Phrase SameVehicleForAllBots = new("Same for all bots",    "Одна на всех ботов");
    public static readonly Phrase BotAccuracy     = new("Bot accuracy, % of normal",  "Меткость ботов, % от обычной");
    public static readonly Phrase StartsAutomatically = new("Starts by itself in {0}", "Начнётся само через {0}");
    public static readonly Phrase BattlesFought   = new("Battles so far",             "Боёв проведено");
    public static readonly Phrase Region          = new("Region",                     "Регион");
    public static readonly Phrase Europe          = new("Europe",                     "Европа");
    public static readonly Phrase Asia            = new("Asia",                       "Азия");
    public static readonly Phrase Australia       = new("Australia",                  "Австралия");
    public static readonly Phrase Japan           = new("Japan",                      "Япония");
    public static readonly Phrase UnitedStates    = new("United States",              "США");
    public static readonly Phrase TimeUntilFull   = new("full in",                    "заполнится через");

    // Tiers of the enemies in each league
    public static readonly ImmutableArray<Phrase> EnemyTiersByLeague =
    [
        new("Against tier I",                         "Против уровня I"),
        new("Against tiers II and III",               "Против уровней II и III"),
        new("Against tiers IV to VI",                 "Против уровней IV–VI"),
        new("Against tiers VII to X",                 "Против уровней VII–X"),
    ];

    public static readonly Phrase Menu            = new("Menu",                       "Меню");
    public static readonly Phrase NoConnection    = new("No connection",              "Нет связи");
    public static readonly Phrase CheckConnection = new("Is your computer online? Please check, then try again.", "Компьютер подключён к интернету? Проверьте и попробуйте снова.");
    public static readonly Phrase Reconnecting    = new("Reconnecting...",            "Подключаемся снова...");
    public static readonly Phrase BattleIsOver    = new("This battle is over.",       "Этот бой уже окончен.");
    public static readonly Phrase ConnectionLost  = new("The connection to the battle was lost.", "Связь с боем потеряна.");

    // Messages in the centre of the screen, and the state of the player's vehicle
    public static readonly Phrase WaitingForPlayers = new("Waiting for players",      "Ждём игроков");
    public static readonly Phrase Enemies         = new("Enemies",                    "Противники");
    public static readonly Phrase Fight           = new("Fight!",                     "В бой!");
    public static readonly Phrase EnemiesDestroyed = new("All enemies destroyed",     "Все враги уничтожены");
    public static readonly Phrase TeamDestroyed   = new("Your team was destroyed",    "Ваша команда уничтожена");
    public static readonly Phrase DestroyThemAll  = new("Destroy all enemies",        "Уничтожьте всех врагов");
    public static readonly Phrase CaptureTheirFlag = new("Bring their flag to yours", "Привезите их флаг к своему");
    public static readonly Phrase CaptureTheirBase = new("Capture their base, defend yours", "Захватите их базу, защитите свою");
    public static readonly Phrase OnFire          = new("On fire",                    "Горим");
    public static readonly Phrase InLava          = new("In lava",                    "В лаве");
    public static readonly Phrase ShieldUp        = new("Shield up",                  "Щит");
    public static readonly Phrase KilometresPerHour = new("kph",                      "км/ч");

    // Messages about flags and bases
    public static readonly Phrase RecoverOurFlagFirst = new("Get our flag back first", "Сначала верните наш флаг");
    public static readonly Phrase OurFlagIsBack   = new("Our flag is back",           "Наш флаг на месте");
    public static readonly Phrase OurFlagTaken    = new("They have our flag",         "Наш флаг у врага");
    public static readonly Phrase TheirFlagTaken  = new("We have their flag",         "Вражеский флаг у нас");
    public static readonly Phrase BringFlagHome   = new("Bring the flag home",        "Везите флаг домой");
    public static readonly Phrase CapturedEnemyFlag = new("Enemy flag captured",      "Вражеский флаг доставлен");
    public static readonly Phrase OurFlagIsLost   = new("Our flag is lost",           "Наш флаг потерян");
    public static readonly Phrase OurBaseAttacked = new("Our base is under attack",   "Враг захватывает нашу базу");
    public static readonly Phrase CapturingTheirBase = new("We are taking their base", "Мы захватываем базу врага");
    public static readonly Phrase CapturedEnemyBase = new("Enemy base captured",      "База врага захвачена");
    public static readonly Phrase OurBaseIsLost   = new("Our base is lost",           "Наша база потеряна");
    public static readonly Phrase BaseCaptureProgress = new("{0}% taken",             "Захвачено {0}%");
    public static readonly Phrase FlagAtBase      = new("At base",                    "На месте");
    public static readonly Phrase FlagBeingTaken  = new("Being taken",                "Захватывают");
    public static readonly Phrase FlagDropped     = new("Dropped",                    "Брошен");
    public static readonly Phrase StayToTakeFlag  = new("Stay here to take the flag", "Стойте здесь, чтобы взять флаг");
    public static readonly Phrase StayToTakeBase  = new("Stay here to take the base", "Стойте здесь, чтобы захватить базу");
    public static readonly Phrase StayToWin       = new("Stay here to win",           "Стойте здесь, чтобы победить");
    public static readonly Phrase Metres          = new("{0} m",                      "{0} м");
    public static readonly Phrase Milliseconds    = new("{0} ms",                     "{0} мс");

    // Announcer's messages, shown as text
    public static readonly Phrase BattleBegins    = new("The battle begins",          "Бой начинается");
    public static readonly Phrase EnemyInSight    = new("Enemy sighted",              "Враг замечен");
    public static readonly Phrase Outnumbered     = new("We are outnumbered",         "Врагов больше, чем нас");
    public static readonly Phrase RemainingArmour = new("Armor at {0}%",              "Броня: {0}%");

    // Messages about destroyed vehicles: who destroyed whom
    public static readonly Phrase PlayerDestroyedPlayer = new("{0} destroyed {1}",    "{0} уничтожает {1}");
    public static readonly Phrase YouDestroyedPlayer = new("{0} destroyed {1}",       "{0} уничтожаете {1}");
    public static readonly Phrase PlayerIsOut     = new("{0} is out",                 "{0} вне боя");
    public static readonly Phrase YouAreOut       = new("{0} are out",                "{0} вне боя");
    public static readonly Phrase PlayerJoinedBattle = new("{0}  {1} joined",         "{0}  {1} в бою");
    public static readonly Phrase You             = new("You",                        "Вы");
    public static readonly Phrase YouAsVictim     = new("you",                        "вас");

    // Names of mouse buttons and keys that have no letter
    public static readonly Phrase LeftButton      = new("LMB",                        "ЛКМ");
    public static readonly Phrase RightButton     = new("RMB",                        "ПКМ");
    public static readonly Phrase Wheel           = new("Wheel",                      "Колесо");
    public static readonly Phrase SpaceKey        = new("Space",                      "Пробел");

    // Prompts for leaving a battle early
    public static readonly Phrase LeaveBattle     = new("Leave the battle?",          "Покинуть бой?");
    public static readonly Phrase LeaveBattleWarning = new("Your team will have to fight on without you.", "Команде придётся сражаться без вас.");
    public static readonly Phrase LostBonusWarning = new("Your team will have to fight on without you, and you lose your tier bonus: {0} coins.", "Команде придётся сражаться без вас, а ваш бонус за уровень машины пропадёт: {0} монет.");
    public static readonly Phrase CantReturnToWar = new("You can't come back to this war.", "Вернуться на эту войну нельзя.");
    public static readonly Phrase StayForVictoryReward = new("Only those who stay are paid for a victory.", "За победу платят только тем, кто остаётся.");

    // Text shown after the player's vehicle is destroyed
    public static readonly Phrase NextPlayer      = new("Next player",                "Другой игрок");
    public static readonly Phrase Leave           = new("Leave",                      "Покинуть бой");
    public static readonly Phrase HoldToLookAround = new("Hold the mouse button to look around", "Чтобы осмотреться, держите кнопку мыши");

    // Quick messages to the team
    public static readonly Phrase Help            = new("Help!",                      "Помогите!");
    public static readonly Phrase Attack          = new("Attack!",                    "В атаку!");
    public static readonly Phrase FollowMe        = new("Follow Me!",                 "За мной!");
    public static readonly Phrase FallBack        = new("Fall Back!",                 "Отступаем!");
    public static readonly Phrase ReturnOurFlag   = new("Return our Flag!",           "Верните наш флаг!");
    public static readonly Phrase Affirmative     = new("Affirmative!",               "Так точно!");
    public static readonly Phrase ThanksTeam      = new("Thanks Team!",               "Спасибо, команда!");
    public static readonly Phrase TurnChatOff     = new("Turn chat off",              "Выключить чат");
    public static readonly Phrase ChatIsOn        = new("Chat is on",                 "Чат включён");
    public static readonly Phrase ChatIsOff       = new("Chat is off",                "Чат выключен");

    // Messages about aim assist
    public static readonly Phrase AimAssistIsOn   = new("Aim help is on",             "Помощь в прицеливании включена");
    public static readonly Phrase AimAssistIsOff  = new("Aim help is off",            "Помощь в прицеливании выключена");
    public static readonly Phrase AimAssistForHeightOnly = new("Aim help: height only", "Помощь только по высоте");
    public static readonly Phrase AutoAimIsOn     = new("Auto-aim is on",             "Автоприцел включён");

    // Text on the results screen
    public static readonly Phrase Victory         = new("Victory",                    "Победа");
    public static readonly Phrase Defeat          = new("Defeat",                     "Поражение");
    public static readonly Phrase Draw            = new("Draw",                       "Ничья");
    public static readonly Phrase ResultConnectionLost = new("Connection lost",       "Связь потеряна");
    public static readonly Phrase YouLeftBattle   = new("You left the battle",        "Вы покинули бой");
    public static readonly Phrase YourTeam        = new("Your team",                  "Ваша команда");
    public static readonly Phrase Vehicle         = new("Vehicle",                    "Машина");
    public static readonly Phrase Kills           = new("Kills",                      "Фраги");
    public static readonly Phrase Medals          = new("Medals",                     "Медали");
    public static readonly Phrase Damage          = new("Damage",                     "Урон");
    public static readonly Phrase ExperienceAbbreviation = new("XP",                  "Опыт");
    public static readonly Phrase ExperienceAmount = new("{0} XP",                    "{0} опыта");
    public static readonly Phrase Coins           = new("Coins",                      "Монеты");
    public static readonly Phrase Gold            = new("Gold",                       "Золото");
    public static readonly Phrase NextBattle      = new("Next battle",                "Следующий бой");
    public static readonly Phrase WithPremium     = new("With premium",               "С премиумом");
    public static readonly Phrase WithoutPremium  = new("Without",                    "Без него");
    public static readonly Phrase LevelNumber     = new("Level {0}",                  "Уровень {0}");
    public static readonly Phrase NewLevel        = new("New level",                  "Новый уровень");
    public static readonly Phrase NextLevelReward = new("Next level pays {0} coins",  "Новый уровень даст {0} монет");
    public static readonly Phrase Bonus           = new("Bonus",                      "Бонус");
    public static readonly Phrase TierBonus       = new("Tier {0} bonus",             "Бонус за машину {0} уровня");
    public static readonly Phrase FlagBonus       = new("Flag bonus",                 "Бонус за флаг");
    public static readonly Phrase BaseBonus       = new("Base bonus",                 "Бонус за базу");
    public static readonly Phrase Executioner     = new("Executioner",                "Палач");
    public static readonly Phrase DroneKiller     = new("Drone killer",               "Гроза дронов");
    public static readonly Phrase AceGunner       = new("Ace gunner",                 "Меткий стрелок");
    public static readonly Phrase Defender        = new("Defender",                   "Защитник");

    // Offers after the battle results
    public static readonly Phrase Gift            = new("Gift",                       "Подарок");
    public static readonly Phrase GiftDescription = new("For your next battles:",     "Для следующих боёв:");
    public static readonly Phrase MaybeLater      = new("Maybe later",                "Может быть, позже");
    public static readonly Phrase NoThanks        = new("No, thanks",                 "Нет, спасибо");
    public static readonly Phrase DoYouLikeIt     = new("Do you like the game?",      "Вам нравится игра?");
    public static readonly Phrase RatingHelpsOthers = new("Your rating helps others find it.", "Ваша оценка поможет другим её найти.");
    public static readonly Phrase RateGame        = new("Rate it",                    "Оценить");
    public static readonly Phrase RatingReward    = new("You rated the game. Here's your reward:", "Вы оценили игру. Ваша награда:");
    public static readonly Phrase MeetPlayers     = new("Meet other players",         "Познакомьтесь с игроками");
    public static readonly Phrase MeetPlayersDescription = new("They share tips and look for teammates.", "Они делятся советами и ищут напарников.");
}
