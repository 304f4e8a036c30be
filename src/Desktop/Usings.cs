// Where both have a word for it, the engine's is meant.
global using Color = Engine.Color;
global using Material = Engine.Material;
global using Shader = Engine.Shader;
global using TextureFilter = Engine.TextureFilter;
global using TextureWrap = Engine.TextureWrap;
