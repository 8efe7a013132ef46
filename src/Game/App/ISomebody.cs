namespace Game.App;

/// <summary>A person rather than a thing. People are treated differently: nobody carries them off with their bed, puts them in a bowl or lets a toy keep their chair.</summary>
public interface ISomebody;
