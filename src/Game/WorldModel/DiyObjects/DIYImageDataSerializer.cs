using System.Numerics;
using Engine.Objects;
using Game.App.Storing;

namespace Game.WorldModel.DiyObjects;

/// <summary>Saves how the parts of a character made from photos are arranged.</summary>
public sealed class DIYImageDataSerializer : Component
{
    private CharacterSaveData data = new();
    private string storageFileName = "";

    /// <summary>Starts a new record for a character.</summary>
    public void Initialize(string characterID)
    {
        data = new CharacterSaveData { character_ID = characterID };
        storageFileName = GetFileName(characterID);
    }

    public void SetImageData(List<ImageData> imageDataList, List<string> addedAnimations)
    {
        data.imageData = imageDataList;
        data.AddedAnimationsData = addedAnimations;
    }

    public void Serialize() => data.Serialize(storageFileName);

    /// <summary>Returns the saved record of a character, an empty one if there is none.</summary>
    public CharacterSaveData DeserializeData(string characterID) => CharacterSaveData.Deserialize(GetFileName(characterID));

    private static string GetFileName(string characterID) => $"{characterID}.JSON";

    /// <summary>The save record of a character: its parts, and the animations that were added.</summary>
    public sealed class CharacterSaveData
    {
        public string? character_ID;
        public List<ImageData>? imageData;
        public List<string>? AddedAnimationsData;

        public void Serialize(string fileName) => SerDes.Serialize(fileName, this, SerDes.EncodingType.JSON);

        public static CharacterSaveData Deserialize(string fileName) =>
            SerDes.FindRecord<CharacterSaveData>(fileName) ?? new CharacterSaveData();
    }

    /// <summary>One body part: its name, scale, rotation and position.</summary>
    public struct ImageData
    {
        public string? bp;
        public Vector3 s;
        public Quaternion r;
        public Vector3 p;
    }
}
