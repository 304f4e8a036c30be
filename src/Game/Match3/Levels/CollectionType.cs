namespace Game;

/// <summary>What a level can ask for. The first seven are the charms, in the order of their colours.</summary>
public enum CollectionType
{
    NONE = -1,
    Bean,
    Butterfly,
    Cloud,
    Crystal,
    Honey,
    Feather,
    Mushroom,
    Bubble,
    Heart,
    Fruit,
    Obstacle,
    Chest,
    Torch,
    RainbowJar,
    HoneyJar,
    BeanSprout,
    CrystalBall,
    DragonCoin,
    Mirror,
    SEGF,
    Runestone,
    MagicCarpet,
    WaterDrop,
}
