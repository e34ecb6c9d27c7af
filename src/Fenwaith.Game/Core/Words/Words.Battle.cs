namespace Fenwaith.Game;

// The battle's own screen, its windows and its results.
public static partial class Words
{
    public static readonly Phrase PreparingBattle = new("Preparing the battle ...",   "Готовим бой ...");
    public static readonly Phrase ServerIsSilent  = new("The server does not answer. Trying again ...", "Сервер не отвечает. Пробуем ещё раз ...");
    public static readonly Phrase ServerRefuses   = new("The server turned this game away. Trying again ...", "Сервер не принимает эту игру. Пробуем ещё раз ...");
    public static readonly Phrase PlaysAlone      = new("The server can't be reached. You fight against bots for now.", "Сервер недоступен. Пока вы сражаетесь с ботами.");
    public static readonly Phrase ServerHasNoRoom = new("The server has no room for this battle. Trying again ...", "На сервере нет места для этого боя. Пробуем ещё раз ...");
    public static readonly Phrase OtherEra        = new("This battle is for vehicles of another era.", "Этот бой для машин другой эпохи.");
    public static readonly Phrase PlaysElsewhere  = new("You are in this battle already, on another machine.", "Вы уже в этом бою на другом устройстве.");
    public static readonly Phrase SideIsFull      = new("Your clan's side is full.",  "В команде вашего клана нет мест.");

    // The lobby
    public static readonly Phrase Battle          = new("Battle",                     "Бой");
    public static readonly Phrase Connecting      = new("Connecting ...",             "Подключаемся ...");
    public static readonly Phrase JoiningBattle   = new("Looking for a battle ...",   "Ищем бой ...");
    public static readonly Phrase SlowConnection  = new("Slow connection",            "Медленная связь");
    public static readonly Phrase CountOf         = new("{0} of {1}",                 "{0} из {1}");
    public static readonly Phrase BotsComeIn      = new("Bots take the free places in", "Боты займут свободные места через");

    // The bot host
    public static readonly Phrase BotHost         = new("Bots for others",            "Боты для других");
    public static readonly Phrase LooksForPlayers = new("Looking for players",        "Ищем игроков");
    public static readonly Phrase HostKeyRefused  = new("The server does not know this host key. Trying again ...", "Сервер не знает этого ключа. Пробуем ещё раз ...");
    public static readonly Phrase FitsPlayers     = new("Fits the players",           "Под игроков");
    public static readonly Phrase AllDriveIt      = new("All bots drive it",          "У всех ботов такая же");
    public static readonly Phrase HowWellBotsHit  = new("How well bots hit, in per cent of the usual", "Меткость ботов, в процентах от обычной");
    public static readonly Phrase BeginsByItself  = new("Begins by itself in {0}",    "Начнёт само через {0}");
    public static readonly Phrase BattlesFought   = new("Battles so far",             "Боёв проведено");
    public static readonly Phrase FullIn          = new("full in",                    "заполнится через");

    // In the order of the leagues
    public static readonly ImmutableArray<Phrase> AgainstLeagues =
    [
        new("Against tier I",                         "Против уровня I"),
        new("Against tiers II and III",               "Против уровней II и III"),
        new("Against tiers IV to VI",                 "Против уровней IV–VI"),
        new("Against tiers VII to X",                 "Против уровней VII–X"),
    ];

    // In the order of the maps
    public static readonly ImmutableArray<Phrase> MapNames =
    [
        new("Desert",                                 "Пустыня"),
        new("Jungle ruins",                           "Руины в джунглях"),
        new("Ice land",                               "Ледяной край"),
        new("Volcano",                                "Вулкан"),
        new("Mine",                                   "Рудник"),
    ];

    public static readonly ImmutableArray<Phrase> MapTips =
    [
        new("The engine sits at the back, and a hit there can start a fire. Drive around your enemy, and turn your own front to whoever aims at you.",
            "Двигатель стоит сзади, и попадание в него может вызвать пожар. Объезжайте врага и держите лоб к тому, кто целится в вас."),
        new("Trees, pillars and fences fall when you drive into them. After that they no longer stop shots, neither yours nor the enemy's.",
            "Деревья, колонны и заборы падают, если в них въехать. После этого они не защищают от выстрелов ни вас, ни врага."),
        new("On open ice everybody sees you. Drive from cover to cover, and look back now and then.",
            "На открытом льду вас видят все. Двигайтесь от укрытия к укрытию и иногда оглядывайтесь."),
        new("Lava burns whoever drives into it. Look where the next bridge is before you retreat.",
            "Лава сжигает любого, кто в неё въедет. Прежде чем отступать, посмотрите, где ближайший мост."),
        new("From the rim you see the whole pit, and everybody there sees you. Fire, and roll back behind the edge.",
            "С края виден весь карьер, но и вас оттуда видят все. Выстрелите и откатитесь за край."),
    ];

    public static readonly Phrase Menu            = new("Menu",                       "Меню");
    public static readonly Phrase NoConnection    = new("No connection",              "Нет связи");
    public static readonly Phrase Reconnecting    = new("The connection is lost. Looking for the way back ...", "Связь потеряна. Ищем дорогу назад ...");
    public static readonly Phrase BattleIsOver    = new("This battle is over.",       "Этот бой окончен.");
    public static readonly Phrase ConnectionLost  = new("The connection to the battle is lost.", "Связь с боем потеряна.");

    // The middle of the screen, and the state of the own vehicle
    public static readonly Phrase WaitingForPlayers = new("Waiting for players",      "Ждём игроков");
    public static readonly Phrase Enemies         = new("Enemies",                    "Противники");
    public static readonly Phrase Fight           = new("Fight!",                     "В бой!");
    public static readonly Phrase EnemiesDestroyed = new("All enemies are destroyed", "Все враги уничтожены");
    public static readonly Phrase SideDestroyed   = new("Your side is destroyed",     "Ваша команда уничтожена");
    public static readonly Phrase DestroyThemAll  = new("Destroy all enemies",        "Уничтожьте всех врагов");
    public static readonly Phrase FetchTheirFlag  = new("Bring their flag to your own", "Принесите их флаг к своему");
    public static readonly Phrase TakeTheirBase   = new("Take their base, hold your own", "Захватите их базу, удержите свою");
    public static readonly Phrase OnFire          = new("On fire",                    "Горим");
    public static readonly Phrase ShieldUp        = new("Shield up",                  "Щит");
    public static readonly Phrase KilometresAnHour = new("km/h",                      "км/ч");

    // Flags and bases
    public static readonly Phrase OurFlagMissing  = new("Our flag must be at home first", "Сначала верните наш флаг");
    public static readonly Phrase OurFlagIsBack   = new("Our flag is back",           "Наш флаг на месте");
    public static readonly Phrase OurFlagTaken    = new("They have our flag",         "Наш флаг у врага");
    public static readonly Phrase TheirFlagTaken  = new("We have their flag",         "Вражеский флаг у нас");
    public static readonly Phrase BringItHome     = new("Bring the flag home",        "Доставьте флаг к нам");
    public static readonly Phrase TheirFlagIsOurs = new("Their flag is ours",         "Вражеский флаг доставлен");
    public static readonly Phrase OurFlagIsLost   = new("Our flag is lost",           "Наш флаг потерян");
    public static readonly Phrase TheirBaseIsOurs = new("Their base is ours",         "База врага захвачена");
    public static readonly Phrase OurBaseIsLost   = new("Our base is lost",           "Наша база потеряна");
    public static readonly Phrase FlagAtHome      = new("At home",                    "На месте");
    public static readonly Phrase FlagLies        = new("On a wreck",                 "На обломках");
    public static readonly Phrase Metres          = new("{0} m",                      "{0} м");

    // What the announcer says
    public static readonly Phrase BattleBegins    = new("The battle begins",          "Бой начинается");
    public static readonly Phrase EnemyInSight    = new("Enemy in sight",             "Враг замечен");
    public static readonly Phrase EnemiesAreMore  = new("The enemies are more than we", "Врагов больше, чем нас");
    public static readonly Phrase ArmourAt        = new("Armour at {0} %",            "Броня: {0} %");

    // The board: who did it and to whom
    public static readonly Phrase Destroys        = new("{0} destroyed {1}",          "{0} уничтожает {1}");
    public static readonly Phrase YouDestroy      = new("{0} destroyed {1}",          "{0} уничтожаете {1}");
    public static readonly Phrase IsOut           = new("{0} is out",                 "{0} вне боя");
    public static readonly Phrase YouAreOut       = new("{0} are out",                "{0} вне боя");
    public static readonly Phrase Joined          = new("{0} joined",                 "{0} снова в бою");
    public static readonly Phrase You             = new("You",                        "Вы");
    public static readonly Phrase YouAsVictim     = new("you",                        "вас");

    // Keys that have no letter
    public static readonly Phrase LeftButton      = new("LMB",                        "ЛКМ");
    public static readonly Phrase RightButton     = new("RMB",                        "ПКМ");
    public static readonly Phrase Wheel           = new("Wheel",                      "Колесо");
    public static readonly Phrase SpaceKey        = new("Space",                      "Пробел");

    // Before it is given up
    public static readonly Phrase LeaveBattle     = new("Leave the battle?",          "Покинуть бой?");
    public static readonly Phrase LeaveReason     = new("Your team fights on with one vehicle less.", "Команде придётся сражаться без вас.");

    // After the own vehicle is destroyed
    public static readonly Phrase NextPlayer      = new("Next player",                "Другой игрок");
    public static readonly Phrase Leave           = new("Leave",                      "Покинуть бой");
    public static readonly Phrase HoldToLook      = new("Hold the mouse button to look around", "Чтобы осмотреться, держите кнопку мыши");

    // Ready messages
    public static readonly Phrase Help            = new("Help!",                      "Помогите!");
    public static readonly Phrase Attack          = new("Attack!",                    "В атаку!");
    public static readonly Phrase FollowMe        = new("Follow Me!",                 "За мной!");
    public static readonly Phrase FallBack        = new("Fall Back!",                 "Отступаем!");
    public static readonly Phrase ReturnOurFlag   = new("Return our Flag!",           "Верните наш флаг!");
    public static readonly Phrase Affirmative     = new("Affirmative!",               "Так точно!");
    public static readonly Phrase ThanksTeam      = new("Thanks Team!",               "Спасибо, команда!");
    public static readonly Phrase SwitchChatOff   = new("Chat off",                   "Выключить чат");
    public static readonly Phrase ChatIsOn        = new("The chat is on",             "Чат включён");
    public static readonly Phrase ChatIsOff       = new("The chat is off",            "Чат выключен");

    // Aim help
    public static readonly Phrase AimHelpIsOn     = new("Aim help is on",             "Помощь в прицеливании включена");
    public static readonly Phrase AimHelpIsOff    = new("Aim help is off",            "Помощь в прицеливании выключена");
    public static readonly Phrase AimHelpForHeight = new("Help with the height",     "Помощь по высоте");
    public static readonly Phrase GunAimsItself   = new("The gun aims by itself",     "Автоприцел");

    // Results
    public static readonly Phrase Victory         = new("Victory",                    "Победа");
    public static readonly Phrase Defeat          = new("Defeat",                     "Поражение");
    public static readonly Phrase Draw            = new("Draw",                       "Ничья");
    public static readonly Phrase LostConnection  = new("Connection lost",            "Связь потеряна");
    public static readonly Phrase BattleLeft      = new("Battle left",                "Бой покинут");
    public static readonly Phrase YourSide        = new("Your side",                  "Ваша команда");
    public static readonly Phrase Vehicle         = new("Vehicle",                    "Машина");
    public static readonly Phrase Kills           = new("Kills",                      "Убито");
    public static readonly Phrase Medals          = new("Medals",                     "Медали");
    public static readonly Phrase Damage          = new("Damage",                     "Урон");
    public static readonly Phrase ExperienceShort = new("XP",                         "Опыт");
    public static readonly Phrase ExperienceOf    = new("{0} XP",                     "{0} опыта");
    public static readonly Phrase Coins           = new("Coins",                      "Монеты");
    public static readonly Phrase Gold            = new("Gold",                       "Золото");
    public static readonly Phrase NextBattle      = new("Next battle",                "Следующий бой");
    public static readonly Phrase WithPremium     = new("With premium",               "С премиумом");
    public static readonly Phrase WithoutPremium  = new("Without",                    "Без него");
    public static readonly Phrase LevelIs         = new("Level {0}",                  "Уровень {0}");
    public static readonly Phrase NewLevel        = new("New level",                  "Новый уровень");
    public static readonly Phrase NewLevelPays    = new("New level: {0} coins",       "Новый уровень: {0} монет");
    public static readonly Phrase Bonus           = new("Bonus",                      "Премия");
    public static readonly Phrase TierBonus       = new("Tier {0} bonus",             "Премия за уровень {0}");
    public static readonly Phrase Executioner     = new("Executioner",                "Палач");
    public static readonly Phrase DroneKiller     = new("Drone killer",               "Убийца дронов");
    public static readonly Phrase AceGunner       = new("Ace gunner",                 "Меткий стрелок");
    public static readonly Phrase Defender        = new("Defender",                   "Защитник");

    // What comes after the results
    public static readonly Phrase Gift            = new("A gift",                     "Подарок");
    public static readonly Phrase GiftReason      = new("For your next battles:",     "Для следующих боёв:");
    public static readonly Phrase MaybeLater      = new("Maybe later",                "Может быть, позже");
    public static readonly Phrase NoThanks        = new("No, thanks",                 "Нет, спасибо");
    public static readonly Phrase DoYouLikeIt     = new("Do you like the game?",      "Вам нравится игра?");
    public static readonly Phrase TellOthers      = new("Your rating helps others to find it.", "Ваша оценка поможет другим её найти.");
    public static readonly Phrase RateIt          = new("Rate it",                    "Оценить");
    public static readonly Phrase ForRating       = new("You have rated the game. This is now yours:", "Вы оценили игру. Теперь это ваше:");
    public static readonly Phrase MeetPlayers     = new("Meet the other players",     "Познакомьтесь с игроками");
    public static readonly Phrase MeetPlayersReason = new("They share tips and look for companions.", "Они делятся советами и ищут напарников.");
}
